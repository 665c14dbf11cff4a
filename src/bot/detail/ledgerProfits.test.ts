/*
 * Ages a sandbox exchange by its clock and compares the profit of its bots with the ledger through
 * `wrongProfits`, whose list of differences has to be empty. Between such comparisons, the tests
 * move money, close positions or start bots, to show that the figures still agree. The state
 * carries over: the second test cancels all running bots, so the later ones work with those that
 * the third starts. Each shift of the clock is followed by `catchUp` before profits are compared.
 */
import { expect, test } from 'vitest';
import { closingSheetOf } from '@/bot/change/close/closingSheet';
import { totalProfitOf } from '@/bot/profit/totals';
import { day } from '@/network/clock/spans';
import { demoUserId } from '../../../sandbox/core/demoAccount';
import { demoBots } from '../../../sandbox/exchange/demo/demoBots';
import { playRuns, type Run } from '../../../sandbox/exchange/demo/demoRuns';
import { formatMoney } from '../../../sandbox/exchange/money';
import type { JsonObject } from '../../../sandbox/market/wire';
import { clock, exchange, priceOf, toNumber } from './ledgerForTests';
import { botWithProfit, wrongProfits } from './wrongProfitsForTests';

// These tests share one exchange, and run in this order.

const bots = () => exchange.holdings.of(demoUserId).filter(({ kind }) => kind.isBot !== false);
/**
 * Filters anew on each call, so a result taken before an action doesn't show bots that have closed
 * since.
 */
const running = () => bots().filter(({ status }) => status === 'open');

test('all pages show the profit of each bot as in the ledger', () => {
  // Without enough bots, the comparisons below would pass with nothing to compare.
  expect(bots().length).toBeGreaterThan(40);
  expect(wrongProfits(bots())).toEqual([]);

  clock.shift(30 * day);
  exchange.catchUp();
  expect(wrongProfits(bots())).toEqual([]);
});

test('withdrawals and partial closings do not change the profit of a bot', () => {
  const { holdings } = exchange;
  // Keyed by id, to match the values before and after. A bot that has closed in between is missing
  // from the later map, which fails the comparison.
  const profitsById = () =>
    new Map(running().map((bot) => [bot.id, totalProfitOf(botWithProfit(bot))?.profit]));
  const before = profitsById();
  const paying = running().filter(({ bot }) => (bot.extractable?.() ?? 0n) > 0n);
  for (const { id, bot } of paying) {
    // Half leaves some profit in the bot. The division of bigints rounds down: 5n becomes 2n, so
    // the amount can't exceed what is extractable.
    const amount = formatMoney((bot.extractable?.() ?? 0n) / 2n);
    holdings.act(demoUserId, id, 'transfer', { type: 'profit', direction: 'out', amount });
  }
  expect(new Set(paying.map(({ kind }) => kind.type)).size).toBeGreaterThan(4);
  const after = profitsById();
  // A missing earlier profit becomes `NaN`, which is close to no number, so the test fails instead
  // of skipping the bot. The 8 digits allow a difference below 0.000000005.
  for (const { id } of paying) expect(after.get(id)).toBeCloseTo(before.get(id) ?? NaN, 8);
  expect(wrongProfits(bots())).toEqual([]);

  // Collects the type of each bot that was really reduced; skipped bots add nothing. The count of
  // different types below then proves that both kinds were covered.
  const reduced = running().flatMap(({ id, kind }) => {
    if (kind.type === 'futures_smart_trade') {
      // Closes a part of the position.
      holdings.act(demoUserId, id, 'liquidate', { quantity: '0.05' });
      return [kind.type];
    }
    if (kind.type !== 'future_grid_v4') return [];
    // Reduces by the maximum, which the check returns for any amount.
    const { max_amount: amount } = holdings.check(demoUserId, id, 'reduce', {
      amount: '0.001',
    }) as JsonObject;
    // The maximum is checked again as an amount of its own, because a bot can still refuse it.
    // Such bots are left as they are.
    const { check_result } = holdings.check(demoUserId, id, 'reduce', { amount }) as JsonObject;
    if (check_result !== true) return [];
    holdings.act(demoUserId, id, 'reduce', { amount });
    return [kind.type];
  });
  expect(new Set(reduced).size).toBe(2);
  expect(wrongProfits(bots())).toEqual([]);

  // The list is complete before the first bot is cancelled, so closing bots doesn't make the loop
  // skip others.
  for (const { id } of running()) holdings.act(demoUserId, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  expect(wrongProfits(bots())).toEqual([]);
});

const btc = { base: 'BTC', quote: 'USDT', smart_type: 'smart_trade' };
/** Single trades. All of them keep running, as the price of bitcoin stays near 65,000. */
const trades: Omit<Run, 'periods'>[] = [
  // Buys at once, and waits for a price of 900,000 to sell.
  { type: 'smartTrade', request: () => ({ ...btc, buy: '0', amount: '300', profit_stop: '900000' }) },
  // Waits for a price of 20,000 to buy.
  { type: 'smartTrade', request: () => ({ ...btc, buy: '20000', amount: '0.01', profit_stop: '900000' }) },
  // Sells existing coins after the price has fallen by half.
  {
    type: 'smartTrade',
    // `smart_type` has to follow the spread of `btc`, whose own value would otherwise win.
    request: () => ({
      ...btc,
      smart_type: 'smart_trade_sell_only',
      trigger: '20000',
      amount: '0.01',
      trailing_percentage: '0.5',
    }),
  },
  // The same as a trailing stop.
  {
    type: 'trailingStop',
    request: () => ({ ...btc, buy: '0', trigger: '20000', amount: '0.01', trailing_percentage: '0.5' }),
  },
];

test('a new bot has lost only its fees, and all pages agree', () => {
  // Holds the bot objects, not their ids. This needs `holdings.of` to return the same object for a
  // bot each time; otherwise old bots would count as started, and the number below would be too
  // high.
  const known = new Set(bots());
  // Each bot starts now and keeps running.
  const fresh = demoBots.map((run): Run => ({ ...run, periods: [{ startDay: 0 }] }));
  playRuns(exchange, exchange.holdings, demoUserId, [
    ...fresh,
    // With a deposit, so that the account can afford the trade.
    ...trades.map((run): Run => ({
      ...run,
      periods: [{ startDay: 0 }],
      deposit: run.type === 'smartTrade' ? ['USDT', '500'] : ['BTC', '0.01'],
    })),
  ]);
  exchange.catchUp();
  const started = bots().filter((bot) => !known.has(bot));
  // A run that didn't start would go unnoticed in the comparisons, as they only see the bots that
  // exist.
  expect(started.length).toBe(demoBots.length + trades.length);
  expect(wrongProfits(started)).toEqual([]);
  clock.shift(day);
  exchange.catchUp();
  expect(wrongProfits(started)).toEqual([]);
});

test('an arbitrage pays out the promised amount, including added margin', () => {
  const { holdings, ledger } = exchange;
  const arbitrages = running().filter(({ kind }) => kind.type === 'fsa');
  expect(arbitrages.length).toBeGreaterThan(0);
  for (const { id, ledgerAccount } of arbitrages) {
    holdings.act(demoUserId, id, 'transfer', { type: 'margin', direction: 'in', amount: '50' });
    const bot = holdings.of(demoUserId).find((one) => one.id === id);
    if (!bot) throw new Error(id);
    // `addedMargin` has to equal the amount transferred above, and the margin expected in the
    // closing sheet below.
    const rates = {
      price: priceOf(bot.pair.base, 'USDT'),
      dollarPrice: 1,
      spotFee: 0.0005,
      spotTakerFee: 0.001,
      futuresFee: 0.0005,
      addedMargin: 50,
    };
    const { rows } = closingSheetOf(botWithProfit(bot), rates);
    // Reads the number at the start of the text and ignores a unit after it. A missing row gives
    // `NaN`, which fails both expectations that use it.
    const valueOf = (title: string) =>
      Number.parseFloat(rows.find((row) => row.title === title)?.value ?? '');
    expect(valueOf('grid_futures_dynamic_margin')).toBe(50);
    // Marks the end of the journal, so that only entries made by closing are added up, not the
    // margin paid in before.
    const before = ledger.journal.length;
    holdings.act(demoUserId, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    const returned = ledger.journal
      .slice(before)
      .filter(
        ({ from, to, coin }) => from === ledgerAccount && to === `${demoUserId}/spot` && coin === 'USDT',
      )
      .reduce((sum, { amount }) => sum + toNumber(amount), 0);
    // The sheet is an estimate, so 0.1% of deviation is allowed: 1000.5 promised for 1000 returned
    // gives 0.0005 and passes. If nothing was returned, the division yields no finite number, and
    // the test fails.
    expect(Math.abs(valueOf('word_you_get_about') / returned - 1)).toBeLessThan(0.001);
  }
});

test('reinvesting does not change the profit of a futures grid', () => {
  const { holdings } = exchange;
  clock.shift(20 * day);
  exchange.catchUp();
  const change = { is_reinvest: true, type: 'adjust_params' };
  const gaining = running().filter(
    (bot) =>
      (botWithProfit(bot).exchangeGridV4FuturesOrder?.gridProfit ?? 0) > 0 &&
      (holdings.check(demoUserId, bot.id, 'adjust_params', change) as JsonObject).check_result === true,
  );
  expect(gaining.length).toBeGreaterThan(0);
  for (const bot of gaining) {
    const total = () => totalProfitOf(botWithProfit(bot))?.profit;
    // Both values have to be read before the change. The trade count marks where the purchases of
    // the larger grid begin.
    const [before, tradeCount] = [total(), bot.history.trades.length];
    holdings.act(demoUserId, bot.id, 'adjust_params', change);
    // The larger grid can buy more, for which it pays fees.
    const fees = bot.history.trades.slice(tradeCount).reduce((sum, { fee }) => sum + toNumber(fee), 0);
    // With a profit of 12 and new fees of 0.03, 11.97 is expected.
    expect(total()).toBeCloseTo((before ?? Number.NaN) - fees, 6);
  }
  expect(wrongProfits(bots())).toEqual([]);
});
