/*
 * Runs `moveMarginByHand` against a sandbox server that loses the answer to one transfer, in one
 * case adding margin and in the other withdrawing it. Each case opens an isolated position, gives
 * it extra margin, then compares the margin before and after the move. Each test gets a sandbox of
 * its own, closed afterwards.
 */
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { listForTests } from '@/futures/account/listForTests';
import { postCustomOrder } from '@/futures/open/byHand/postOrder';
import { changeFutures } from '@/futures/requests';
import { lendForTests } from '@/network/dependency/lendForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { moveMarginByHand } from './marginByHand';
import { transferFuturesMargin } from './transferFuturesMargin';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  lendForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const symbol = 'BTC.PERP/USDT';
const held = async () => {
  const [row] = await listForTests('/account', 'positions');
  return { id: String(row?.position_id), margin: Number(row?.isolated_margin) };
};

test.each([
  [true, 30],
  [false, -5],
])('margin whose answer is lost is seen to have moved (added: %s)', async (isAdding, moved) => {
  await firstValueFrom(changeFutures('/symbol_config/isolated_mode', { symbol, isolated_mode: 'ISOLATED' }));
  const order = { symbol, type: 'MARKET_QTY', side: 'BUY', position_side: 'BOTH', amount: '0.01' };
  await firstValueFrom(postCustomOrder(order));
  const { id } = await held();
  await firstValueFrom(
    transferFuturesMargin({ position_id: id, coin: 'USDT', amount: '10', direction: 'in' }),
  );
  const before = await held();
  // Added only after the setup transfer, which goes to the same path and would otherwise use up
  // the single fault.
  sandbox.faults.add({ path: '/futureApiHostV2/account/margin', kind: 'lostAnswer', times: 1 });
  const amount = String(Math.abs(moved));
  const end = await moveMarginByHand({ id, coin: 'USDT' }, amount, isAdding, vi.fn());
  expect(end).toMatchObject({ end: 'accepted' });
  // Also shows that the transfer took effect once: a deposit of 30 applied twice would end 60
  // higher.
  expect((await held()).margin).toBeCloseTo(before.margin + moved, 6);
});
