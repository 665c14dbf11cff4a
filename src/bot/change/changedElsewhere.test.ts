/*
 * Checks that a change is rejected with an `OutdatedError` if the bot has changed since the copy
 * that the user saw. One test makes its copy outdated by a real change, the other by altering the
 * record. Each also has a change from a current copy accepted, so the rejection is due to the
 * outdated values.
 */
import { beforeEach, expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { OutdatedError } from '@/change/checks';
import { adjustGrid, currentRangeOf } from './adjust/adjustFuturesGrid';
import { gridWithPriceInRange } from './botPricesForTests';
import { cancelSingleOrder } from './close/closeRequest';
import { addFundsParams } from './position/add';
import { runningBotForTests } from './runningBotForTests';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
beforeEach(mockTickerService);

const ignoreOutcome = () => {};

test('adding funds does not restore a range that another device has changed', async () => {
  // The parameters derive from the copy passed in, so an outdated copy brings its old range along.
  const add = (bot: ExchangeOrder) =>
    adjustGrid(bot, addFundsParams(bot, { investment: '100' }), ignoreOutcome);
  expect(await add(await gridWithPriceInRange('future_grid_v4'))).toMatchObject({ status: 'accepted' });
  // Read once and used for both changes below: the first makes this copy outdated for the second.
  const bot = await runningBotForTests('future_grid_v4');
  const range = {
    ...currentRangeOf(bot),
    top: String(Number(currentRangeOf(bot).top) * 1.1),
    is_reinvest: false,
  };
  const otherDeviceChange = { type: 'adjust_params', quote_investment: '100', ...range } as const;
  expect(await adjustGrid(bot, otherDeviceChange, ignoreOutcome)).toMatchObject({ status: 'accepted' });
  // `bot` still has the old `top`, so sending this would undo the increase by 10%.
  expect(await add(bot)).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError), done: 0 });
});

test('does not close a loan that was renewed while the user read when it ends', async () => {
  const loan = await runningBotForTests('bitfinex_certificate');
  const data = botData(loan);
  // 86,400 seconds are one day, so this copy shows an earlier end than the server's record.
  const hm_order_data = { ...data, next_recur_timestamp: Number(data.next_recur_timestamp) - 86_400 };
  const beforeRenewal = { ...loan, originOrderData: { ...loan.originOrderData, hm_order_data } };
  const options = { onOutcome: ignoreOutcome };
  const rejected = { status: 'rejected', error: expect.any(OutdatedError), done: 0 };
  expect(await cancelSingleOrder(beforeRenewal, options)).toMatchObject(rejected);
  // Must come last, as a successful close ends the loan.
  expect(await cancelSingleOrder(loan, options)).toMatchObject({ status: 'accepted' });
});
