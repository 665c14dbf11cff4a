// Replays what simulated bots have held in the past.

import type { Pair } from '../../market/pairs';
import { type Entry, houseAccount, type Ledger } from '../ledger';
import { type Money, multiply } from '../money';
import { type Holding, ledgerAccountsOf } from './bot';
import type { BotTrade } from './history';

/** Returns a function that reads items in the order of time: each call returns those up to a time that weren't read before. */
const createReader = <Item extends { time: number }>(items: readonly Item[]) => {
  let readCount = 0;
  return (time: number): Item[] => {
    const start = readCount;
    while ((items[readCount]?.time ?? Infinity) <= time) readCount += 1;
    return items.slice(start, readCount);
  };
};

/** Whether a ledger entry pays the realized profit or loss of a futures position. */
const isRealizedProfit = ({ why, from, to }: Entry) =>
  why === 'profit' && (from === houseAccount || to === houseAccount);

const addTo = <Key>(amounts: Map<Key, Money>, key: Key, amount: Money) =>
  amounts.set(key, (amounts.get(key) ?? 0n) + amount);

/** The coins and futures positions of a bot in the past. They change with `advanceTo`, whose times must increase. */
export const createBotReplay = (ledger: Pick<Ledger, 'journal'>, holding: Holding) => {
  // Debts are included, so that borrowed money doesn't count as value.
  const accounts = new Set(ledgerAccountsOf(holding));
  const readEntries = createReader(
    ledger.journal.filter(
      ({ from, to, why }) =>
        accounts.has(from) !== accounts.has(to) &&
        // At the end, the coins return to the user. Without this exception, the last value of the bot would be 0.
        why !== 'return',
    ),
  );
  const readTrades = createReader(holding.history.trades);

  const coins = new Map<string, Money>();
  /** Realized profit of futures positions by coin. It was paid to the bot, so `coins` contains it, too. */
  const realizedProfits = new Map<string, Money>();
  const positionSizes = new Map<Pair, Money>();
  /** Money received for each position, minus the money paid. */
  const positionCash = new Map<Pair, Money>();
  let isLiquidated = false;

  const replayEntry = (entry: Entry) => {
    const amount = accounts.has(entry.to) ? entry.amount : -entry.amount;
    addTo(coins, entry.coin, amount);
    if (isRealizedProfit(entry)) addTo(realizedProfits, entry.coin, amount);
    if (entry.why === 'liquidation') isLiquidated = true;
  };
  const replayTrade = ({ pair, side, amount, value }: BotTrade) => {
    if (pair.kind !== 'perpetual' && pair.kind !== 'coinMargined') return;
    const sign = side === 'buy' ? 1n : -1n;
    addTo(positionSizes, pair, sign * amount);
    addTo(positionCash, pair, -sign * value);
  };

  return {
    coins,
    /** Returns the trades since the last call. */
    advanceTo: (time: number): BotTrade[] => {
      for (const entry of readEntries(time)) replayEntry(entry);
      const trades = readTrades(time);
      for (const trade of trades) replayTrade(trade);
      return trades;
    },
    /** Profit of open futures positions, which `coins` doesn't contain. `inQuote` converts it to the bot's quote coin. */
    unrealizedProfit: (
      priceOf: (pair: Pair) => Money,
      inQuote: (coin: string, amount: Money) => Money,
    ): Money => {
      // A liquidation closes positions without a trade, so they are still in `positionSizes`.
      if (isLiquidated) return 0n;
      let profit = 0n;
      for (const [pair, size] of positionSizes) {
        const cash = positionCash.get(pair) ?? 0n;
        profit += inQuote(pair.quote, cash + multiply(priceOf(pair), size));
      }
      for (const [coin, realizedProfit] of realizedProfits) profit -= inQuote(coin, realizedProfit);
      return profit;
    },
  };
};
