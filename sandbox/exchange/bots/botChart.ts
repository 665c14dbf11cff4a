// Simulates the chart of a bot's value.

import { day } from '../../core/spans';
import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import { extraMarginOf } from '../kinds/futuresTerms';
import { earnsBase } from '../kinds/spotGrid/gridFunds';
import { type Entry, houseAccount } from '../ledger';
import { divide, formatMoney, type Money, money, multiply, parseMoney, sumOf } from '../money';
import { type BotTrade, type Holding, ledgerAccountsOf } from './bot';

type Query = Record<string, string>;

const intervalCount = 48;

type TimedAmount = { time: number; amount: Money };

/** Tracks the open futures positions of a bot while its trades are replayed. */
const createFutures = () => {
  /** Size of each position, and the money received for it minus the money paid. */
  const positions = new Map<Pair, { cash: Money; size: Money }>();
  return {
    trade: ({ pair, side, amount, value }: BotTrade) => {
      if (pair.kind !== 'perpetual' && pair.kind !== 'coinMargined') return;
      const { cash, size } = positions.get(pair) ?? { cash: 0n, size: 0n };
      const sign = side === 'buy' ? 1n : -1n;
      positions.set(pair, { cash: cash - sign * value, size: size + sign * amount });
    },
    /** Sums up the profit of all positions, which `profitOf` calculates for each. */
    totalProfit: (profitOf: (pair: Pair, cash: Money, size: Money) => Money) =>
      sumOf([...positions], ([pair, { cash, size }]) => profitOf(pair, cash, size)),
  };
};
/** Whether a ledger entry pays the realized profit or loss of a futures position. */
const isRealizedProfit = ({ why, from, to }: Entry) =>
  why === 'profit' && (from === houseAccount || to === houseAccount);

/** Types whose profit is relative to the investment only, without the extra margin that protects it from liquidation. */
const typesWithExtraMargin: ReadonlySet<string> = new Set(['future_grid_v4', 'future_hedge_grid']);
const marginsOf = ({ kind, request, createTime, history }: Holding): TimedAmount[] =>
  typesWithExtraMargin.has(kind.type)
    ? [
        { time: createTime, amount: extraMarginOf(request) },
        ...history.transfers
          .filter(({ type, status }) => type === 'margin' && status === 'success')
          .map(({ create_time: time, direction, amount }) => {
            const transferredAmount = parseMoney(amount) ?? 0n;
            return { time, amount: direction === 'in' ? transferredAmount : -transferredAmount };
          }),
      ]
    : [];

/**
 * Chart of a bot: its value at regular times, calculated from ledger entries and the prices of those times. `period` is in days;
 * without it, the chart covers the whole life of the bot.
 */
export const chartOf = (
  { ledger, market, events, priceOf }: ExchangeCore,
  holding: Holding,
  { period }: Query,
) => {
  const { pair, history, createTime, closeTime, kind, request } = holding;
  const end = closeTime || events.now();
  const start = Number(period) > 0 ? Math.max(createTime, end - Number(period) * day) : createTime;
  const priceAt = (base: string, quote: string, time: number): Money => {
    if (base === quote) return money(1);
    const [direct, reverse] = [market.find(`${base}/${quote}`), market.find(`${quote}/${base}`)];
    if (direct) return priceOf(direct, time);
    // For example USDT in a bot with the quote coin BTC: closing a bot can sell its coins for USDT.
    return reverse ? divide(money(1), priceOf(reverse, time)) : money(1);
  };

  // Debts are included, so that borrowed money doesn't count as value.
  const accounts = new Set(ledgerAccountsOf(holding));
  /** Some older grids are counted in their base coin. */
  const isInBase = earnsBase(kind.type, request, pair);
  /** Converts an amount of the quote coin at the price of its time. */
  const inInvestedCoin = ({ time, amount }: TimedAmount): Money =>
    isInBase ? divide(amount, priceAt(pair.base, pair.quote, time)) : amount;
  const sumUntil = (entries: TimedAmount[], time: number) =>
    sumOf(entries, (entry) => (entry.time <= time ? inInvestedCoin(entry) : 0n));

  const margins = marginsOf(holding);
  // The return of the coins at the end is left out, as the value would otherwise become 0.
  const transferEntries = ledger.journal.filter(
    ({ from, to, why }) => accounts.has(from) !== accounts.has(to) && why !== 'return',
  );
  const coins = new Map<string, Money>();
  const futures = createFutures();
  let [processedEntries, processedTrades, isLiquidated] = [0, 0, false];
  const realizedProfits = new Map<string, Money>();
  return Array.from({ length: intervalCount + 1 }, (_, i) => {
    const timestamp = Math.floor(start + ((end - start) * i) / intervalCount);
    for (; (transferEntries[processedEntries]?.time ?? Infinity) <= timestamp; processedEntries += 1) {
      const move = transferEntries[processedEntries];
      if (!move) break;
      const { coin, to } = move;
      const amount = accounts.has(to) ? move.amount : -move.amount;
      coins.set(coin, (coins.get(coin) ?? 0n) + amount);
      if (isRealizedProfit(move)) realizedProfits.set(coin, (realizedProfits.get(coin) ?? 0n) + amount);
      // A liquidation closes positions without a trade, so the replay would still contain them.
      isLiquidated ||= move.why === 'liquidation';
    }
    /** Number of trades since the last point of the chart. */
    let transaction = 0;
    for (; (history.trades[processedTrades]?.time ?? Infinity) <= timestamp; processedTrades += 1) {
      const trade = history.trades[processedTrades];
      if (!trade) break;
      futures.trade(trade);
      if (trade.time >= start) transaction += 1;
    }

    const inQuote = (coin: string, amount: Money) => multiply(priceAt(coin, pair.quote, timestamp), amount);
    /** Realized and unrealized profit of futures, calculated from their trades. */
    const futuresProfit = () =>
      futures.totalProfit((positionPair, cash, size) =>
        inQuote(positionPair.quote, cash + multiply(priceOf(positionPair, timestamp), size)),
      );
    const realizedProfit = () => sumOf([...realizedProfits], ([coin, amount]) => inQuote(coin, amount));
    // Only this part is added to the value below: the realized profit was paid to the bot, so `coins` contains it.
    const unrealizedProfit = isLiquidated ? 0n : futuresProfit() - realizedProfit();
    const totalValue = unrealizedProfit + sumOf([...coins], ([coin, amount]) => inQuote(coin, amount));
    const balance = inInvestedCoin({ time: timestamp, amount: totalValue });
    const [invested, margin] = [sumUntil(history.invested, timestamp), sumUntil(margins, timestamp)];
    const investedCoinPrice = priceAt(isInBase ? pair.base : pair.quote, 'USDT', timestamp);
    const totalProfit = balance + sumUntil(history.paidOut, timestamp) - invested;
    const [balanceText, totalProfitText] = [formatMoney(balance), formatMoney(totalProfit)];
    return {
      timestamp,
      balance: balanceText,
      investment: formatMoney(invested - margin),
      extra_margin: formatMoney(margin),
      // `profit` is realized, `total_profit` also contains the unrealized profit.
      profit: formatMoney(sumUntil(history.earned, timestamp)),
      total_profit: totalProfitText,
      // The names of these two values in charts of the older service.
      total_balance: balanceText,
      staking_profit: totalProfitText,
      transaction,
      price: formatMoney(priceAt(pair.base, pair.quote, timestamp)),
      quote_price: formatMoney(priceAt(pair.quote, 'USDT', timestamp)),
      balance_in_usdt: formatMoney(multiply(balance, investedCoinPrice)),
      total_profit_in_usdt: formatMoney(multiply(totalProfit, investedCoinPrice)),
      base_amount: formatMoney(coins.get(pair.base) ?? 0n),
      quote_amount: formatMoney(coins.get(pair.quote) ?? 0n),
    };
  });
};

/** Changes during a period, and the state at its end. */
export const overviewOf = (core: ExchangeCore, holding: Holding, query: Query) => {
  const chart = chartOf(core, holding, query);
  const [first, last] = [chart[0], chart.at(-1)];
  const change = (name: 'profit' | 'total_profit') =>
    formatMoney(money(last?.[name] ?? 0) - money(first?.[name] ?? 0));
  return {
    period: query.period,
    start_time: first?.timestamp,
    end_time: last?.timestamp,
    total_profit: change('total_profit'),
    grid_profit: change('profit'),
    investment: last?.investment,
    balance: last?.balance,
    transaction: chart.reduce((sum, { transaction }) => sum + transaction, 0),
  };
};
