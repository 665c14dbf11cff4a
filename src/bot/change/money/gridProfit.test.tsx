/*
 * Withdraws and reinvests the profit of futures grids, and checks what reaches the wallet and what
 * the grid's record says afterwards. Each test opens a grid with 3,000 and lets it trade first, as
 * there is no profit to move before that. Reinvesting can involve two requests, the removal of a
 * stop-loss and then the reinvestment, so the last test lets only the second one go wrong.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import {
  accepted,
  closeGrid,
  gridExchangeForTests,
  gridOf,
  openGrid,
  read,
  reinvest,
  setStop,
  withdraw,
} from '@/bot/change/runningGridsForTests';
import { userPayoutOf } from '@/bot/profit/settledProfit';
import * as notices from '@/component/alert/showPersistentNotice';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { commitReinvestment } from './reinvest';
import { useProfitCheckInfo } from './withdrawProfit';

const { simulate, trade } = gridExchangeForTests();

test('withdraws or reinvests profit, after removing a stop-loss that would close the grid', async () => {
  const bot = await openGrid({ row: 50, quote_investment: '3000' });
  await trade();
  const { result, unmount } = renderHook(() => useProfitCheckInfo(bot, '1'));
  // More than 2, so that profit remains for the reinvestment after 1 has been withdrawn.
  await waitFor(() => expect(Number(result.current.info?.max_amount)).toBeGreaterThan(2));
  unmount();
  const before = await availableUsdt();
  expect(await withdraw(bot, '1')).toMatchObject({
    reply: { state: 'done' },
  });
  expect((await availableUsdt()) - before).toBeCloseTo(1, 6);
  // Closes the grid if its profit falls to 0.5%.
  const stop = { stop_type: 'profit_ratio', price: '0.005' } as const;
  expect(await setStop(await read(bot), 'stop-loss', stop)).toMatchObject(accepted);
  const stopped = await read(bot);
  expect(gridOf(stopped)).toMatchObject({ stop: 0.005, loss_stop_type: 'profit_ratio' });
  // Reinvesting uses up profit, which could push the ratio below the stop. Without permission to
  // remove the stop, nothing may change, so the same record still fits the second attempt.
  expect(await reinvest(stopped, { canRemoveStop: false })).toMatchObject({
    reply: { failReason: 'STOP_LOSS_RISK' },
  });
  expect(gridOf(await read(bot)).quote_investment).toBe(3000);
  expect(await reinvest(stopped, { canRemoveStop: true })).toMatchObject({
    reply: { failReason: null },
  });
  const after = gridOf(await read(bot));
  expect(after.quote_investment).toBeGreaterThan(3000);
  // 0 stands for no stop-loss. It isn't set again after the reinvestment.
  expect(after.stop).toBe(0);
});

// The funds of a locked grid are tied up for a time. The other half of its profit goes to charity and to the exchange.
test('the user of a locked grid receives half of the withdrawn profit', async () => {
  const bot = await openGrid({ row: 50, quote_investment: '3000', locked_order: true });
  await trade();
  const before = await availableUsdt();
  expect(await withdraw(bot, '1')).toMatchObject({
    reply: { state: 'done' },
  });
  expect((await availableUsdt()) - before).toBeCloseTo(0.5, 6);
  const grid = gridOf(await read(bot));
  // The record counts the full 1 as withdrawn, while the payout to the user is 0.5, the amount
  // that reached the wallet.
  expect([grid.profitWithdrawn, Number(userPayoutOf(grid))]).toEqual([1, 0.5]);
  await closeGrid(bot);
});

// Each row has the end of the title, the kind of fault, the expected status and a part of the
// notice. An error code is a clear refusal; after a timeout, the app can't know whether the profit
// was reinvested.
test.each([
  ['fails', 'errorCode', 'rejected', "the profit isn't reinvested"],
  ['has an unknown outcome', 'timeout', 'unknown', 'was taken off'],
])('reports that the stop-loss was removed if the reinvestment %s', async (_, kind, status, text) => {
  const bot = await openGrid({ row: 50, quote_investment: '3000' });
  await trade();
  await setStop(bot, 'stop-loss', { stop_type: 'profit_amount', price: '1' });
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/adjust_params/`;
  // Hits one request to this path. The removal of the stop-loss still succeeds, as `done: 1` shows
  // below.
  await simulate('faults', { path, kind, times: 1 });
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  const canRemoveStop = true;
  const outcome = await commitReinvestment(await read(bot), canRemoveStop);
  // The accepted request is the removal of the stop-loss.
  expect(outcome).toMatchObject({ status, done: 1 });
  // Searches all arguments as one string, so the text may be in any of them.
  expect(JSON.stringify(showNotice.mock.calls)).toContain(text);
  // The stop-loss stays off although the investment is unchanged, which is why the user has to be
  // told.
  expect(gridOf(await read(bot))).toMatchObject({ stop: 0, quote_investment: 3000 });
  await closeGrid(bot);
});
