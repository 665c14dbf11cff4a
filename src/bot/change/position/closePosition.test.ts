/*
 * Runs reductions, sales and closings against a simulated exchange, and compares bots and wallet
 * before and after. Bots are read again after each change, as the object in hand keeps its old
 * values. Faults are set just before the request that they should hit, and with `times: 1` they
 * hit only once, so a repetition can get through. A second attempt at the end then shows that
 * nothing is left to sell or close.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { firstOf, latestOf } from '@/bot/change/changesForTests';
import { coinsToSell, sellNow } from '@/bot/change/close/sellNow';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import { copiedPosition } from '@/bot/detail/openPosition';
import { rounds } from '@/bot/detail/records/rounds';
import { notifyUserChange } from '@/network/user/userChange';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { closePosition } from './closePosition';
import { reduceSmartTrade, tradedSizeOf } from './reduceSmartTrade';

/** The tests of this file share a server: a bot that one test changes or closes stays so for the next ones. */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

test('closes a part of the position of a smart trade, and keeps its money in the bot', async () => {
  const bot = await firstOf('futures_smart_trade');
  const [size, account] = [tradedSizeOf(bot), await availableUsdt()];
  expect(await reduceSmartTrade(bot, '0.05', () => {})).toMatchObject({ status: 'accepted' });
  // Compared as decimal text, so the size must have shrunk by exactly 0.05.
  expect(tradedSizeOf(await latestOf(bot)).toFixed()).toBe(size.minus('0.05').toFixed());
  // The balance must match exactly: even a small payout to the account would fail here.
  expect(await availableUsdt()).toBe(account);
});

test('a smart trade sells once, without waiting for its price', async () => {
  // Buys for 100 USDT at the current price.
  const smartTradeParams = {
    base: 'BTC',
    quote: 'USDT',
    smart_type: 'smart_trade',
    buy: '0',
    amount: '100',
    profit_stop: '900000',
  };
  // Read before the purchase, so that the 100 USDT spent and the proceeds of the sale should
  // cancel out.
  const before = await availableUsdt();
  await firstValueFrom(createOrder({ smartTradeParams }));
  // The purchase is filled some time after the bot is created. Until then, there are no coins to
  // sell.
  await vi.waitFor(async () => expect(coinsToSell(await firstOf('smartTrade'))).toBeGreaterThan(0));
  const bot = await firstOf('smartTrade');
  await simulate('faults', { path: '/TRADE_HOST/order/take_profit', kind: 'lostResponse', times: 1 });
  expect(await sellNow(bot)).toMatchObject({ status: 'accepted' });
  // With 0 digits, the difference must stay below 0.5 USDT. Without the payout, it would be about
  // 100.
  expect(await availableUsdt()).toBeCloseTo(before, 0);
  expect(await sellNow(bot)).toMatchObject({ status: 'rejected' });
});

test('does not report a lost sale as completed if the bot was closed elsewhere', async () => {
  const amounts = { smart_type: 'smart_trade', buy: '0', amount: '100', profit_stop: '900000' };
  await firstValueFrom(createOrder({ smartTradeParams: { base: 'BTC', quote: 'USDT', ...amounts } }));
  await vi.waitFor(async () => expect(coinsToSell(await firstOf('smartTrade'))).toBeGreaterThan(0));
  const bot = await firstOf('smartTrade');
  // The server fails before it sells.
  await simulate('faults', { path: '/TRADE_HOST/order/take_profit', kind: 'serverError', times: 1 });
  // Deliberately not awaited: the bot has to be closed while the outcome of this sale is still
  // open.
  const unansweredRequest = sellNow(bot);
  await firstValueFrom(cancelOrderObservable(bot));
  await firstValueFrom(readBot(bot));
  // Simulates a reload before the result is known.
  notifyUserChange();
  // Its outcome isn't checked, but it must have ended before the next attempt starts.
  await unansweredRequest;
  // The coins are gone because the bot was closed, not because this sale succeeded, so `accepted`
  // would be wrong.
  expect(await sellNow(bot)).toMatchObject({ status: 'rejected' });
});

test.each(['spot', 'perpFutures'])(
  'closes the position of a signal (%s) once if the response is lost, and the bot continues',
  async (market) => {
    const bot = await firstOf('smart_copy', ({ exchangeSCOrder: copy }) => copy?.market === market);
    const read = async () => {
      const latest = await firstValueFrom(readBot(bot));
      const { records } = await firstValueFrom(rounds(bot));
      if (!latest?.exchangeSCOrder) throw new Error('The bot is gone');
      return { latest, records, position: copiedPosition(latest, records[0]) };
    };
    // The signal buys after the price has risen.
    for (let i = 0; i < 5 && !(await read()).position; i += 1) {
      // Five rises of 10% add up to about 61% at most. The loop ends as soon as a position exists.
      await simulate('price', { coin: bot.base.replace('.PERP', ''), factor: 1.1 });
      // The new price applies from the next second on.
      await simulate('clock', { shift: 3000 });
    }
    const { position, records: before, latest: holder } = await read();
    // The first trade of the latest round is the purchase that opened the position.
    const [bought] = before[0]?.trades ?? [];
    if (!position || !bought) throw new Error('It has bought nothing');
    const { amount, average, margin } = position;
    const { quoteOriginalInvestment = 0, profit: earlier = 0 } = holder.exchangeSCOrder ?? {};
    // The signal invests everything: the investment and earlier profits, less the fee.
    const expectedMargin = Number(quoteOriginalInvestment) + Number(earlier) - Number(bought.fee);
    expect([amount, average]).toEqual([Number(bought.amount), expect.closeTo(Number(bought.price), 6)]);
    // Only the perpetual has a margin. For spot, the check below compares the expected margin with
    // itself and passes. For the perpetual, it allows a deviation of 0.5%.
    expect(margin === undefined).toBe(market === 'spot');
    // Funding of the perpetual changes its margin slightly.
    expect((margin ?? expectedMargin) / expectedMargin).toBeCloseTo(1, 2);

    const path = `/tradingBotApiHost/smart_copy/${bot.id}/liquidate/`;
    await simulate('faults', { path, kind: 'lostResponse', times: 1 });
    expect(await closePosition(bot, position)).toMatchObject({ status: 'accepted' });
    const { latest, records, position: left } = await read();
    const { trades = [] } = records[0] ?? {};
    // Closing completes the existing round, so the number of rounds stays the same.
    expect([latest.isRunning, left, records.length]).toEqual([true, undefined, before.length]);
    // A repetition that sold again would appear here as a third trade.
    expect(trades.map(({ isBuy, source }) => [isBuy, source])).toEqual([
      [true, 'SIGNAL'],
      [false, 'MANUAL'],
    ]);
    // The bot's profit must be the sum over its rounds, including those before this test. Nine
    // digits leave room for floating-point errors.
    const earned = records.reduce((sum, { profit }) => sum + Number(profit), 0);
    expect(latest.exchangeSCOrder?.profit).toBeCloseTo(earned, 9);
    // `position` still names the round that has just been closed.
    expect(await closePosition(bot, position)).toMatchObject({ status: 'rejected' });
  },
);
