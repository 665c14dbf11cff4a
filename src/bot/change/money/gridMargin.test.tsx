/*
 * Reduces positions, transfers margin and changes leverage on a simulated exchange, then compares
 * the wallet and the grid's record with the amounts expected. The tests share one exchange and its
 * price, so a test that moves the price has to move it back. Which record a helper gets matters: a
 * fresh `read` shows the current grid, while an older record stands for a form that has been open
 * for a while.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import { adjustGrid } from '@/bot/change/adjust/adjustFuturesGrid';
import { changeLeverage } from '@/bot/change/leverage/changeLeverage';
import { addFundsParams } from '@/bot/change/position/add';
import {
  accepted,
  closeGrid,
  coinMarginedPair,
  gridExchangeForTests,
  gridOf,
  ignoreOutcome,
  moveMargin,
  openGrid,
  read,
  reduce,
  setStop,
} from '@/bot/change/runningGridsForTests';
import { OutdatedError } from '@/change/checks';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { marginForDollars, useGFDWMarginCheckInfo } from './margin';

const { simulate, movePrice } = gridExchangeForTests();

test('reducing a position pays out its part of the investment', async () => {
  const bot = await openGrid();
  // A third of the position, rounded down to three decimals so that it never exceeds the third: a
  // position of 0.1 gives 33.3, then 33, then 0.033.
  const amount = String(Math.floor((gridOf(bot).position / 3) * 1000) / 1000);
  const before = await availableUsdt();
  // Needs no confirmation, as a part of the investment is paid out.
  expect(await reduce(bot, { amount }, { askLoss: () => of(false) })).toMatchObject(accepted);
  const after = gridOf(await read(bot));
  // The record and the wallet are checked separately, so a reduction that lowers the investment
  // without paying it out would fail.
  expect(1000 - after.quote_investment).toBeGreaterThan(100);
  expect((await availableUsdt()) - before).toBeGreaterThan(100);
  // More than what is left of the position. The refusal comes back as an outcome with a code, not
  // as an exception.
  const tooMuch = await reduce(bot, { amount: '5' });
  expect(tooMuch).toMatchObject({ status: 'rejected', error: { code: 'REDUCE_TOO_MUCH' } });
});

test('changes of margin and leverage transfer the amounts of their previews', async () => {
  const bot = await openGrid();
  // The base for all balances in this test. They add up: 100 after the deposit, still 100 after
  // the failed withdrawal, and 100 - 400 after the change of leverage.
  const before = await availableUsdt();
  expect(await moveMargin(bot, { direction: 'in', amount: '100' })).toMatchObject({
    reply: { state: 'done' },
  });
  expect(before - (await availableUsdt())).toBeCloseTo(100, 6);
  // Asks about 40, but the maximum of 100 is the whole margin that was just added.
  const { result, unmount } = renderHook(() =>
    useGFDWMarginCheckInfo(bot, { direction: 'out', amount: '40' }),
  );
  await waitFor(() => expect(result.current.info).toMatchObject({ check_result: true, max_amount: '100' }));
  unmount();
  // The server accepts the next transfer, which then fails after 100 milliseconds.
  await simulate('bots/transfer', { delay: 100, end: 'error' });
  // The callback shifts the clock by 1000, past the delay of 100, so that the transfer reaches its
  // end without a real wait.
  const failing = moveMargin(await read(bot), { direction: 'out', amount: '40' }, () =>
    simulate('clock', { shift: 1000 }),
  );
  // Acceptance and result are separate: the status stays `accepted` even though the transfer
  // failed afterwards.
  expect(await failing).toMatchObject({ status: 'accepted', reply: { state: 'failed' } });
  // A withdrawal that had gone through would leave a difference of 60.
  expect(before - (await availableUsdt())).toBeCloseTo(100, 6);
  expect(
    // From 3x to 5x, the margin of 1,000 becomes 600.
    await changeLeverage(await read(bot), { leverage: '5', returned: new SafeDecimal(400) }, ignoreOutcome),
  ).toMatchObject(accepted);
  // The result is -300: the wallet holds 300 more than at the start.
  expect(before - (await availableUsdt())).toBeCloseTo(100 - 400, 4);
});

test('after a planned addition, an open form still adds margin and sets a stop, but takes no margin out', async () => {
  // With 100 of extra margin, a withdrawal of 40 is within the maximum, so its rejection below can
  // only come from the outdated record.
  const bot = await openGrid({ extra_margin_amount: '100' });
  // The addition waits for a price 2% above the initial one. The move by 3% passes it: from
  // 50,000, the condition is 51,000 and the new price 51,500.
  const condition = (gridOf(bot).initPrice * 1.02).toFixed(1);
  await adjustGrid(bot, addFundsParams(bot, { investment: '100', condition }), ignoreOutcome);
  // Read before the price moves, so it still has the old investment. Withdrawals compare such
  // values with the current grid; deposits skip the comparison.
  const displayed = await read(bot);
  await movePrice(1.03);
  expect(gridOf(await read(bot)).quote_investment).toBe(1100);
  const move = (direction: 'in' | 'out') => moveMargin(displayed, { direction, amount: '40' });
  // The addition has moved the liquidation price, by which the user has decided.
  expect(await move('out')).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError), done: 0 });
  expect(await move('in')).toMatchObject(accepted);
  const stop = { stop_type: 'price', price: '20000' } as const;
  expect(await setStop(displayed, 'stop-loss', stop)).toMatchObject(accepted);
  expect(gridOf(await read(bot))).toMatchObject({ extra_margin: 140, stop: 20_000 });
  // The following tests expect the earlier price.
  await movePrice(1 / 1.03);
  await closeGrid(bot);
});

test('margin for a coin-margined grid can be paid in dollars', async () => {
  const ui_extra_data = JSON.stringify({ mode: 'coin_margin' });
  const about = { trend: 'short', quote_investment: '0.05', ui_extra_data };
  const bot = await openGrid(about, coinMarginedPair);
  // The amount is in dollars, so the hook converts it before the request: at 0.00001 coins per
  // dollar, 100 becomes 0.001.
  const { result, unmount } = renderHook(() =>
    useGFDWMarginCheckInfo(bot, { direction: 'in', amount: '100', coin: 'USDT' }),
  );
  await waitFor(() => expect(result.current.info?.check_result).toBe(true));
  unmount();
  const before = await availableUsdt();
  // Unlike the preview, the transfer itself sends the dollars unconverted, together with their
  // coin.
  const move = { direction: 'in', amount: '100', coin: 'USDT' } as const;
  expect(await moveMargin(bot, move)).toMatchObject(accepted);
  expect(before - (await availableUsdt())).toBeCloseTo(100, 1);
  // Undefined without a price. `Number` then gives NaN, which fails the comparison instead of
  // passing unnoticed.
  const added = marginForDollars(bot, '100');
  expect(gridOf(await read(bot)).extra_margin).toBeCloseTo(Number(added), 4);
});
