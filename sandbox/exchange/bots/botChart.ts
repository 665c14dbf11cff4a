// Simulates the chart of a bot's value.

import { day } from '../../core/spans';
import type { ExchangeCore } from '../core';
import { extraMarginOf } from '../kinds/futuresTerms';
import { earnsBase } from '../kinds/spotGrid/gridFunds';
import { divide, formatMoney, type Money, money, multiply, parseMoney, sumOf } from '../money';
import type { Holding } from './bot';
import { createBotReplay } from './botReplay';

type Query = Record<string, string>;

const intervalCount = 48;

type TimedAmount = { time: number; amount: Money };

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

  /** Some older grids are counted in their base coin. */
  const investedCoin = earnsBase(kind.type, request, pair) ? pair.base : pair.quote;
  /** Converts an amount of the quote coin at the price of its time. */
  const toInvestedCoin = ({ time, amount }: TimedAmount): Money =>
    investedCoin === pair.quote ? amount : divide(amount, priceAt(investedCoin, pair.quote, time));
  const sumUntil = (entries: TimedAmount[], time: number) =>
    sumOf(entries, (entry) => (entry.time <= time ? toInvestedCoin(entry) : 0n));

  const margins = marginsOf(holding);
  const replay = createBotReplay(ledger, holding);
  const balanceAt = (time: number): Money => {
    const inQuote = (coin: string, amount: Money) => multiply(priceAt(coin, pair.quote, time), amount);
    const coinValue = sumOf([...replay.coins], ([coin, amount]) => inQuote(coin, amount));
    const unrealizedProfit = replay.unrealizedProfit((position) => priceOf(position, time), inQuote);
    return toInvestedCoin({ time, amount: coinValue + unrealizedProfit });
  };

  return Array.from({ length: intervalCount + 1 }, (_, i) => {
    const timestamp = Math.floor(start + ((end - start) * i) / intervalCount);
    const newTrades = replay.advanceTo(timestamp).filter(({ time }) => time >= start);
    const balance = balanceAt(timestamp);
    const [invested, margin] = [sumUntil(history.invested, timestamp), sumUntil(margins, timestamp)];
    const totalProfit = balance + sumUntil(history.paidOut, timestamp) - invested;
    const investedCoinPrice = priceAt(investedCoin, 'USDT', timestamp);
    return {
      timestamp,
      balance: formatMoney(balance),
      investment: formatMoney(invested - margin),
      extra_margin: formatMoney(margin),
      // `profit` is realized, `total_profit` also contains the unrealized profit.
      profit: formatMoney(sumUntil(history.earned, timestamp)),
      total_profit: formatMoney(totalProfit),
      // Charts of the older service have other names for `balance` and `total_profit`.
      total_balance: formatMoney(balance),
      staking_profit: formatMoney(totalProfit),
      transaction: newTrades.length,
      price: formatMoney(priceAt(pair.base, pair.quote, timestamp)),
      quote_price: formatMoney(priceAt(pair.quote, 'USDT', timestamp)),
      balance_in_usdt: formatMoney(multiply(balance, investedCoinPrice)),
      total_profit_in_usdt: formatMoney(multiply(totalProfit, investedCoinPrice)),
      base_amount: formatMoney(replay.coins.get(pair.base) ?? 0n),
      quote_amount: formatMoney(replay.coins.get(pair.quote) ?? 0n),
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
