/*
 * Runs transfers against a simulated exchange and compares their results with the account's
 * balance and the bots' new state. The usual path is to pick a bot, pass it to `move`, which calls
 * `transferFunds`, and then read the balance or the bot again. Bot objects are snapshots: a
 * transfer doesn't update the one that it was given, so the tests call `latestOf` between changes,
 * or keep the old object on purpose to act as an outdated device. `simulate` makes later transfers
 * fail, or advances the clock.
 */
import { EMPTY, firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { runningBots, firstOf, latestOf, isTrading, olderGrid } from '@/bot/change/changesForTests';
import { createOrder } from '@/bot/create/createOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { OutdatedError } from '@/change/checks';
import { hour } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { arbitrageFunds } from './arbitrageFunds';
import { calcLiquidatePriceAfterMargin } from './arbitrageMargin';
import { perpetualOf } from './perpetualOf';
import { transferableFundsOf } from './transferableFundsOf';
import { transferFunds } from './transferFunds';
import { done, move } from './transfersForTests';

/** The tests of this file share a server: a bot that one test changes or closes stays so for the next ones. */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

/** Adds margin. Returns the new liquidation price, and the one that the sheet predicts. */
const liquidationAfterAdding = async (bot: ExchangeOrder) => {
  const before = perpetualOf(bot);
  if (!before || !('swapPosition' in before)) throw new Error('It holds no perpetual');
  // The prediction must use the position from before the transfer, with the same 50 that is added
  // next. After the transfer, the margin would already include it and count it twice.
  const predicted = calcLiquidatePriceAfterMargin(before, new SafeDecimal(before.swapInitMargin).plus(50));
  expect(await move(bot, 'in', '50')).toEqual(done);
  // `bot` still has the old liquidation price, so the new one needs a fresh read. A missing price
  // becomes NaN, which fails the comparisons in the tests.
  const price = Number(perpetualOf(await latestOf(bot))?.liquidatedPrice);
  return { price, predicted: Number(predicted) };
};

test('added margin moves the liquidation price as the sheet predicts', async () => {
  const { price, predicted } = await liquidationAfterAdding(await firstOf('futures_smart_trade'));
  // Without this check, a price and a prediction of 0 would agree and pass. The next line allows a
  // difference of less than 0.5.
  expect(price).toBeGreaterThan(0);
  expect(price).toBeCloseTo(predicted, 0);
});

// Type of the bot, and whether withdrawals are tested, too.
test.each([
  ['grid_v5', false],
  ['martingale', true],
  ['futures_martingale', true],
  ['smart_rebalance', true],
  ['copy_bot', true],
  ['smart_copy', true],
  ['futures_smart_trade', true],
  ['fsa', false],
  ['cm_fsa', false],
])('%s: additions are taken from the account, withdrawals are paid to it', async (type, canReturn) => {
  // The bot must be quoted in USDT because the test measures the USDT balance, and it needs
  // transferable funds because `move` throws without them.
  const bot = await firstOf(
    type,
    (one) => one.quote === 'USDT' && isTrading(one) && transferableFundsOf(one) !== undefined,
  );
  const before = await availableUsdt();
  expect(await move(bot, 'in', '200')).toEqual(done);
  expect(await availableUsdt()).toBeCloseTo(before - 200, 4);
  if (!canReturn) return;
  // The addition has changed the invested amount, so a withdrawal with the old `bot` could be
  // refused as outdated. Adding 200 and returning 10 leaves the account 190 lower.
  expect(await move(await latestOf(bot), 'out', '10')).toEqual(done);
  // A portfolio sells coins for this, and pays fees.
  expect(await availableUsdt()).toBeCloseTo(before - 190, 1);
});

test.each(['fsa', 'futures_martingale', 'futures_smart_trade'])(
  '%s: withdraws no margin if another device has changed it since the sheet opened',
  async (type) => {
    const displayedBot = await firstOf(type, isTrading);
    // For `fsa`, the default funds are its investment, so its margin is requested explicitly.
    // Types without separate margin funds fall back to their usual ones.
    const margin = arbitrageFunds(displayedBot, 'margin') ?? transferableFundsOf(displayedBot);
    await move(displayedBot, 'in', '50', margin);
    const bot = await latestOf(displayedBot);
    // `bot` was read after the addition, so its values still match and this withdrawal passes. It
    // also makes `bot` outdated for the next one.
    expect(await move(bot, 'out', '10', margin)).toEqual(done);
    // `bot` doesn't include this withdrawal, as if another device had made it.
    const before = await availableUsdt();
    expect(await move(bot, 'out', '20', margin)).toMatchObject({ error: expect.any(OutdatedError) });
    // The balance must be exactly the same, as an outdated request is stopped before any money
    // moves.
    expect(await availableUsdt()).toBe(before);
    // The same amount succeeds with a fresh bot, which shows that its age was the reason for the
    // refusal, not the 20.
    expect(await move(await latestOf(bot), 'out', '20', margin)).toEqual(done);
  },
);

test('funds can be added to an older spot grid until it closes', async () => {
  await firstValueFrom(createOrder({ gridProParam: { type: 'gridV3', ...olderGrid } }));
  const bot = await firstOf('gridV3');
  const before = await availableUsdt();
  expect(await move(bot, 'in', '100')).toEqual(done);
  expect(await availableUsdt()).toBeCloseTo(before - 100, 4);

  await firstValueFrom(cancelOrderObservable(bot));
  // `bot` is the snapshot from before the closing, so it still offers funds, like a sheet that was
  // left open.
  const money = transferableFundsOf(bot);
  const onResult = vi.fn();
  // Calls `transferFunds` directly because `move` discards the outcome. If there were no funds,
  // `onResult` would never be called and the expectation below would fail.
  if (money)
    await transferFunds(
      bot,
      money,
      { direction: 'in', amount: '10' },
      { onAccepted: () => {}, onOutcome: onResult },
    );
  const error = 'bot_order_cancel_fail_by_order_canceled_already';
  expect(onResult).toHaveBeenCalledWith({ status: 'rejected', done: 0, error });
});

test('a plan makes an extra purchase and reports its final result', async () => {
  const bot = await firstOf('enhanced_aip');
  const before = await availableUsdt();
  expect(await move(bot, 'in', '200')).toEqual(done);
  // Quantities are rounded down, so the purchase costs slightly less than 200.
  expect(before - (await availableUsdt())).toBeGreaterThan(195);
  await simulate('bots/transfer', { delay: 500, end: 'error' });
  // The request itself is accepted and the purchase fails afterwards, so the status stays
  // `accepted` and only the reply tells of the failure.
  expect(await move(bot, 'in', '200')).toEqual({ status: 'accepted', reply: { state: 'failed' } });
});

test('reports a transfer that fails later, and rejects more than the available amount', async () => {
  const bot = await firstOf('martingale');
  await simulate('bots/transfer', { delay: 500, end: 'error' });
  expect(await move(bot, 'in', '20')).toEqual({
    status: 'accepted',
    reply: { state: 'failed', reason: 'the transfer has failed' },
  });
  expect(await move(bot, 'out', '999999')).toMatchObject({ status: 'rejected' });
});

// Last, as it advances the clock until the signal opens a position.
test('shows how much margin a copied signal can return, and its liquidation price after a change', async () => {
  // A copy without a position has no liquidation price above 0. A missing one becomes NaN, which
  // also fails the comparison.
  const openCopy = async () =>
    (await runningBots('smart_copy')).find((bot) => Number(perpetualOf(bot)?.liquidatedPrice) > 0);
  // Looks for a position before each step of 6 hours and gives up after 60 steps, or 15 days of
  // simulated time.
  for (let step = 0; step < 60 && !(await openCopy()); step += 1)
    await simulate('clock', { shift: 6 * hour });
  const bot = await openCopy();
  if (!bot) throw new Error('The signal has opened no position');
  const { price, predicted } = await liquidationAfterAdding(bot);
  expect(price).toBeCloseTo(predicted, 0);
  const latest = await latestOf(bot);
  // Without a `requestMax`, `EMPTY` makes `firstValueFrom` reject, so the test fails here instead
  // of continuing without a maximum.
  const free = Number(await firstValueFrom(transferableFundsOf(latest)?.requestMax?.() ?? EMPTY));
  expect(await move(latest, 'out', String(free + 5))).toMatchObject({ status: 'rejected' });
  // The rejected attempt has moved nothing, so `latest` is still current. With a maximum of 37.8,
  // for example, 42.8 is rejected and 37 is paid out.
  expect(await move(latest, 'out', String(Math.floor(free)))).toEqual(done);
});
