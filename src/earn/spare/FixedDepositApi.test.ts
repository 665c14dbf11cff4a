/*
 * Takes one deposit through its life against a sandbox server: invest, switch on renewal, redeem.
 * Each change is awaited before the next query, so every check sees its effect. The summary read
 * before the first change is the baseline for the later ones.
 */
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { FixedDepositApi } from './FixedDepositApi';

test('invests in a fixed deposit, sets its renewal and redeems it', async () => {
  // At noon, as the sandbox rejects changes around midnight.
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 4, 6, 12) });
  onTestFinished(() => sandbox.close());
  // Needs the origin of the running sandbox and must precede the first request.
  signInForTests(sandbox.origin, signedIn);
  const { getProductSummary, createOrder, modifyReInvest, redeem, getProductEvents } = FixedDepositApi;
  const product = { product_id: '402' };
  const summary = async () => toRecordOrEmpty(await firstValueFrom(getProductSummary(product)));
  // Later checks are relative to these values, so the deposits that the user already has don't
  // matter.
  const { order_count: count, invested_amount: invested } = await summary();

  const { invest_id } = toRecordOrEmpty(await firstValueFrom(createOrder({ ...product, amount: '300' })));
  // The count is compared as a number, the amount as text: 1000 before gives "1300" here.
  expect(await summary()).toMatchObject({
    order_count: Number(count) + 1,
    invested_amount: String(Number(invested) + 300),
  });
  await firstValueFrom(modifyReInvest(String(invest_id), true));
  const { records } = toRecordOrEmpty(await firstValueFrom(FixedDepositApi.getRunningRecords(product)));
  expect(records).toContainEqual(expect.objectContaining({ invest_id, auto_reinvest: true }));

  await firstValueFrom(redeem(String(invest_id)));
  expect(await summary()).toMatchObject({ order_count: count, invested_amount: invested });
  // Newest first. The payout takes an hour, so it is missing. The last two events are from the demo user's history.
  const { records: events } = toRecordOrEmpty(await firstValueFrom(getProductEvents(product)));
  // The lengths must match too, so there are exactly four events; `{}` accepts any event.
  expect(events).toMatchObject([{ type: 'redeeming', amount: '300' }, { type: 'invest' }, {}, {}]);
});
