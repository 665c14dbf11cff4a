import { beforeAll, expect, test } from 'vitest';
import { profitFigure } from '@/bot/card/figureTexts';
import { totalFigure } from '@/bot/card/totalFigures';
import { closingSheetOf } from '@/bot/change/close/closingSheet';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import { OrderUtils } from '@/bot/read/botSymbols';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createClock } from '../../../sandbox/core/clock';
import { demoUserId } from '../../../sandbox/core/demoAccount';
import { botsOf } from '../../../sandbox/exchange/balances/balanceValues';
import { type Holding, ledgerAccountsOf } from '../../../sandbox/exchange/bots/bot';
import { readBot } from '../../../sandbox/exchange/bots/botRecords';
import { demoBots } from '../../../sandbox/exchange/demo/demoBots';
import { playRuns, type Run } from '../../../sandbox/exchange/demo/demoRuns';
import { createExchange, type Exchange } from '../../../sandbox/exchange/exchange';
import { formatMoney, type Money } from '../../../sandbox/exchange/money';
import { createMarket } from '../../../sandbox/market/market';
import type { JsonObject } from '../../../sandbox/market/wire';

const clock = createClock(Date.UTC(2026, 5, 1));
// Freezes the time, so that prices stay the same until a test moves it.
clock.set(clock.now(), true);
const market = createMarket(1);
let exchange: Exchange;
beforeAll(() => {
  setDependenciesForTests('http://127.0.0.1:9');
  exchange = createExchange({ clock, market });
});

const number = (amount: Money) => Number(formatMoney(amount));
const priceOf = (coin: string, target: string, time = clock.now()): number => {
  if (coin === target) return 1;
  const [pair, reverse] = [market.find(`${coin}/${target}`), market.find(`${target}/${coin}`)];
  if (pair) return Number(market.price(pair, time).toFixed(pair.decimals));
  return reverse ? 1 / priceOf(target, coin, time) : NaN;
};

/**
 * Profit of a bot, calculated from the ledger only: payouts plus current value, minus payments. For a running copy, it includes
 * the leader's share.
 */
const profitInLedger = (holding: Holding, coin: string): number => {
  const { userId, ledgerAccount, status } = holding;
  const { ledger, positions } = exchange;
  const [own, user] = [new Set(ledgerAccountsOf(holding)), `${userId}/spot`];
  const moves = ledger.journal.map(({ from, to, coin: movedCoin, amount, time, why }) => {
    const isShared = status === 'open' && why === 'profit_share';
    // Skips moves within the bot, and those that are neither payments by the user nor payouts.
    if (own.has(from) === own.has(to) || (from !== user && to !== user && !isShared)) return 0;
    return (to === user || isShared ? 1 : -1) * number(amount) * priceOf(movedCoin, coin, time);
  });
  if (status !== 'open') {
    // The exchange has lent the money for a bonus, and gets back what is left of it.
    const repaid = ledger.journal.find(({ why, of }) => why === 'loan' && of === holding.id)?.amount ?? 0n;
    const coveredLoss = holding.loan ? number(holding.loan.amount - repaid) : 0;
    return moves.reduce((sum, move) => sum + move, coveredLoss);
  }
  const balances = [...own].flatMap((one) =>
    ledger.coinsOf(one).map(([heldCoin, amount]) => number(amount) * priceOf(heldCoin, coin)),
  );
  const open = positions
    .heldBy(ledgerAccount)
    .map(
      ({ pair, entry, size }) =>
        (priceOf(pair.base, pair.quote) - number(entry)) * number(size) * priceOf(pair.quote, coin),
    );
  return [...moves, ...balances, ...open].reduce((sum, part) => sum + part, 0);
};

/** The bot with its profit at the current prices. */
const botWithProfit = (bot: Holding) => {
  const order = convertToExchangeOrder(JSON.parse(JSON.stringify(exchange.holdings.toWire(bot))));
  if (!order) throw new Error(`The app shows no ${bot.kind.type}`);
  const prices = new Map<string, { latest: number }>();
  for (const { base: b, quote: q } of OrderUtils.getPricePairs(order)) {
    const latest = priceOf(b, q);
    prices.set(`${b}/${q}`, { latest });
    // `WireTicker` explains the field names.
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: latest, u: latest, c: 0 }]);
  }
  return calcGridOrderProfit(order, prices.get(order.symbol)?.latest ?? 0, prices);
};

/** Bots that sell their perpetual in whole steps only. The remainder has a small profit or loss, which closed records omit. */
const roughly: ReadonlySet<string> = new Set(['cm_fsa']);

/** Bots whose displayed profit differs from the ledger. */
const mismatches = (bots: readonly Holding[]) => {
  const rows = new Map(
    botsOf(exchange, demoUserId).map(({ row }) => [(row as JsonObject).hm_order_id, row as JsonObject]),
  );
  return bots.flatMap((holding) => {
    const bot = botWithProfit(holding);
    const [total, totalProfit, row] = [totalFigure(bot), totalProfitOf(bot), rows.get(holding.id)];
    const name = `${holding.status} ${holding.kind.type} ${bot.symbol}`;
    // Orders that only buy or only sell have no profit.
    if (!total) return Number(row?.profit ?? 0) === 0 && !totalProfit ? [] : [{ name, assets: row?.profit }];
    const coin = total.unit ?? '';
    const expectedProfit = profitInLedger(holding, coin);
    const isNear = (displayed: unknown, within = 1e-7) =>
      Math.abs(Number(displayed) - expectedProfit) < (roughly.has(holding.kind.type) ? 0.005 : within);
    const closing = bot.isRunning
      ? closingSheetOf(bot).rows.find(({ title }) => title === total.title)
      : undefined;
    const [last] = (readBot(exchange, holding, 'history_chart', {}) as JsonObject[]).slice(-1);
    // The profit on each page that shows it. `closing` is the preview of closing the bot, `assets` the list of balances. Closed
    // bots are in neither, so the expected value replaces both.
    const displayed = {
      page: totalProfit?.profit,
      card: total.value,
      closing: closing?.value ?? total.value,
      assets: row?.profit ?? expectedProfit,
      assetsCoin: row?.investment_token ?? coin,
      // Locked grids (with coins that can't be withdrawn before a set time) show profits in dollars, but the curve in their coin.
      curve: bot.exchangeGridV4FuturesOrder?.locked_order ? expectedProfit : last?.total_profit,
    };
    const isRight =
      isNear(displayed.page) &&
      displayed.card === profitFigure('', displayed.page, coin).value &&
      displayed.closing === displayed.card &&
      isNear(displayed.assets, 1e-10) &&
      displayed.assetsCoin === coin &&
      isNear(displayed.curve);
    return isRight ? [] : [{ name, expectedProfit, coin, ...displayed }];
  });
};
const bots = () => exchange.holdings.of(demoUserId).filter(({ kind }) => kind.isBot !== false);
const running = () => bots().filter(({ status }) => status === 'open');

test('all pages show the profit of each bot as in the ledger', () => {
  expect(bots().length).toBeGreaterThan(40);
  expect(mismatches(bots())).toEqual([]);

  clock.shift(30 * day);
  exchange.catchUp();
  expect(mismatches(bots())).toEqual([]);
});

test('withdrawals and partial closings do not change the profit of a bot', () => {
  const { holdings } = exchange;
  const profitsById = () =>
    new Map(running().map((bot) => [bot.id, totalProfitOf(botWithProfit(bot))?.profit]));
  const before = profitsById();
  const paying = running().filter(({ bot }) => (bot.extractable?.() ?? 0n) > 0n);
  for (const { id, bot } of paying) {
    const amount = formatMoney((bot.extractable?.() ?? 0n) / 2n);
    holdings.act(demoUserId, id, 'transfer', { type: 'profit', direction: 'out', amount });
  }
  expect(new Set(paying.map(({ kind }) => kind.type)).size).toBeGreaterThan(4);
  const after = profitsById();
  for (const { id } of paying) expect(after.get(id)).toBeCloseTo(before.get(id) ?? NaN, 8);
  expect(mismatches(bots())).toEqual([]);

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
    const { check_result } = holdings.check(demoUserId, id, 'reduce', { amount }) as JsonObject;
    if (check_result !== true) return [];
    holdings.act(demoUserId, id, 'reduce', { amount });
    return [kind.type];
  });
  expect(new Set(reduced).size).toBe(2);
  expect(mismatches(bots())).toEqual([]);

  for (const { id } of running()) holdings.act(demoUserId, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  expect(mismatches(bots())).toEqual([]);
});

const btc = { base: 'BTC', quote: 'USDT', smart_type: 'smart_trade' };
/**
 * Single trades: those that buy and sell, and those that only sell. With a `buy` price of 0, they buy at once, but trailing stops
 * sell existing coins. With these prices, they keep running.
 */
const trades: Omit<Run, 'days'>[] = [
  { type: 'smartTrade', request: () => ({ ...btc, buy: '0', amount: '300', profit_stop: '900000' }) },
  { type: 'smartTrade', request: () => ({ ...btc, buy: '20000', amount: '0.01', profit_stop: '900000' }) },
  {
    type: 'smartTrade',
    request: () => ({
      ...btc,
      smart_type: 'smart_trade_sell_only',
      trigger: '20000',
      amount: '0.01',
      trailing_percentage: '0.5',
    }),
  },
  {
    type: 'trailingStop',
    request: () => ({ ...btc, buy: '0', trigger: '20000', amount: '0.01', trailing_percentage: '0.5' }),
  },
];

test('a new bot has lost only its fees, and all pages agree', () => {
  const known = new Set(bots());
  // Each bot starts now and keeps running.
  const fresh = demoBots.map((run): Run => ({ ...run, days: [[0]] }));
  playRuns(exchange, exchange.holdings, demoUserId, [
    ...fresh,
    // `pays` is deposited first, so that the account can afford the trade.
    ...trades.map((run): Run => ({
      ...run,
      days: [[0]],
      pays: run.type === 'smartTrade' ? ['USDT', '500'] : ['BTC', '0.01'],
    })),
  ]);
  exchange.catchUp();
  const started = bots().filter((bot) => !known.has(bot));
  expect(started.length).toBe(demoBots.length + trades.length);
  expect(mismatches(started)).toEqual([]);
  clock.shift(day);
  exchange.catchUp();
  expect(mismatches(started)).toEqual([]);
});

test('an arbitrage pays out the promised amount, including added margin', () => {
  const { holdings, ledger } = exchange;
  const arbitrages = running().filter(({ kind }) => kind.type === 'fsa');
  expect(arbitrages.length).toBeGreaterThan(0);
  for (const { id, ledgerAccount } of arbitrages) {
    holdings.act(demoUserId, id, 'transfer', { type: 'margin', direction: 'in', amount: '50' });
    const bot = holdings.of(demoUserId).find((one) => one.id === id);
    if (!bot) throw new Error(id);
    const rates = {
      price: priceOf(bot.pair.base, 'USDT'),
      dollarPrice: 1,
      spotFee: 0.0005,
      spotTakerFee: 0.001,
      futuresFee: 0.0005,
      addedMargin: 50,
    };
    const { rows } = closingSheetOf(botWithProfit(bot), rates);
    const valueOf = (title: string) =>
      Number.parseFloat(rows.find((row) => row.title === title)?.value ?? '');
    expect(valueOf('grid_futures_dynamic_margin')).toBe(50);
    const before = ledger.journal.length;
    holdings.act(demoUserId, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    const returned = ledger.journal
      .slice(before)
      .filter(
        ({ from, to, coin }) => from === ledgerAccount && to === `${demoUserId}/spot` && coin === 'USDT',
      )
      .reduce((sum, { amount }) => sum + number(amount), 0);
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
    const [before, tradeCount] = [total(), bot.history.trades.length];
    holdings.act(demoUserId, bot.id, 'adjust_params', change);
    // The larger grid can buy more, for which it pays fees.
    const fees = bot.history.trades.slice(tradeCount).reduce((sum, { fee }) => sum + number(fee), 0);
    expect(total()).toBeCloseTo((before ?? Number.NaN) - fees, 6);
  }
  expect(mismatches(bots())).toEqual([]);
});
