// Lets simulated bots trade with their money.

import type { PriceSeries } from '../../market/market';
import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import { type ExchangeCore, requirePair } from '../core';
import { followBestPrice } from '../futures/followBestPrice';
import type { LedgerAccount } from '../ledger';
import { formatMoney, type Money, moneyToNumber, multiply, sumOf } from '../money';
import { affordableAmount, trade } from '../spot/trade';
import { createBalanceWatches } from './balanceWatches';
import { type Holding, ledgerAccountsOf, type ParentDesk } from './bot';
import type { BotHistory, TransferKind } from './history';
import type { TradingDesk } from './tradingDesk';

interface Owner {
  id: string;
  pair: Pair;
  ledgerAccount: LedgerAccount;
  /** The user's account, or the parent bot's: it provides the money and receives it at the end. */
  home: LedgerAccount;
  history: BotHistory;
  parts: Holding[];
}

/** Functions that `createLifeCycle` provides. */
interface DeskCallbacks extends Pick<
  ParentDesk,
  'changed' | 'end' | 'openPart' | 'endPart' | 'leaderShareOf' | 'payLeader'
> {
  /** Called before a deposit, so that it doesn't count as profit of a copy. */
  countDeposit: (type: TransferKind, amount: Money, coin: string) => void;
  /** Called before a withdrawal. Pays and returns what others get of it, such as the leader's share of a copy's profit. */
  payOthers: (type: TransferKind, amount: Money, coin: string) => Money;
  /** Set if this bot is a part of another, which also records the trades and profits of its parts. */
  parent?: { history: BotHistory; restartWatches: () => void };
}

/** Creates the desk of a bot. `TradingDesk` explains its functions. */
export const openTradingDesk = (
  core: ExchangeCore,
  owner: Owner,
  { countDeposit, payOthers, parent, ...others }: DeskCallbacks,
) => {
  const { id, pair, ledgerAccount, home, history, parts } = owner;
  const { events, ledger, priceOf } = core;

  /** Functions that cancel the bot's timers and price watches. */
  const cancelFunctions = new Set<() => void>();
  /** Cancels a timer or watch at the end of the bot, if it wasn't cancelled before. */
  const cancelAtEnd = (cancel: () => void) => {
    cancelFunctions.add(cancel);
    return () => {
      cancel();
      cancelFunctions.delete(cancel);
    };
  };

  const pairOf = (coin: string) => requirePair(core, coin, pair.quote);
  /** Coins of the bot and its parts. */
  const readBalances = () => {
    const coins = new Map<string, Money>();
    for (const account of [ledgerAccount, ...parts.flatMap(ledgerAccountsOf)])
      for (const [coin, amount] of ledger.coinsOf(account)) coins.set(coin, (coins.get(coin) ?? 0n) + amount);
    const cash = coins.get(pair.quote) ?? 0n;
    coins.delete(pair.quote);
    return { cash, coins: [...coins] };
  };
  const totalValue = () => {
    const { cash, coins } = readBalances();
    return coins.reduce((sum, [coin, amount]) => sum + multiply(priceOf(pairOf(coin)), amount), cash);
  };

  const balanceWatches = createBalanceWatches();
  const watchBalances: TradingDesk['watchBalances'] = (startWatch) =>
    cancelAtEnd(balanceWatches.watch(startWatch));
  const whenTotalValue: TradingDesk['whenTotalValue'] = (side, levelNow, act) =>
    watchBalances((stopWatching) => {
      const { cash, coins } = readBalances();
      // Without coins, the value can't change.
      if (!coins.length) return undefined;
      const amounts = coins.map(([, amount]) => moneyToNumber(amount));
      const valueAt = (prices: number[]) =>
        amounts.reduce((sum, amount, i) => sum + amount * (prices[i] ?? 0), moneyToNumber(cash));
      const limit = moneyToNumber(levelNow());
      const watchedPrices = coins.map(([coin]): PriceSeries => ({ pair: pairOf(coin), kind: 'last' }));
      return events.when({
        lines: watchedPrices,
        // Whether the condition can hold in a time span with these lowest and highest prices.
        canBeTrue: (lows, highs) => (side === 'below' ? valueAt(lows) <= limit : valueAt(highs) >= limit),
        act: () => {
          stopWatching();
          act();
        },
      });
    });

  const addTrade: TradingDesk['recordTrade'] = (details) => {
    const botTrade = { ...details, id: `${id}-${history.trades.length + 1}`, time: events.now() };
    history.trades.push(botTrade);
    balanceWatches.restartAll();
    parent?.history.trades.push(botTrade);
    parent?.restartWatches();
    return botTrade;
  };

  const desk: ParentDesk = {
    id,
    pair,
    ledgerAccount,
    core,
    parts,
    ...others,
    now: events.now,
    price: (requestedPair = pair) => priceOf(requestedPair),
    botBalance: (coin) => ledger.balance(ledgerAccount, coin),
    totalValue,
    userAvailable: (coin) => ledger.balance(home, coin),
    invested: () => sumOf(history.invested, ({ amount }) => amount),
    paidOutProfit: () => sumOf(history.paidOut, ({ amount }) => amount),
    trades: history.trades,
    pairOf,
    trade: (side, amount, price, { pair: tradedPair = pair, rate, ...details } = {}) => {
      const order = { side, amount, price: price ?? priceOf(tradedPair), rate };
      return addTrade({
        ...trade(ledger, tradedPair, order, { from: ledgerAccount, of: id }),
        ...details,
        pair: tradedPair,
      });
    },
    recordTrade: addTrade,
    recordProfit: (amount) => {
      const earning = { time: events.now(), amount };
      history.earned.push(earning);
      parent?.history.earned.push(earning);
    },
    recordInvestment: (amount) => history.invested.push({ time: events.now(), amount }),
    recordPaidOutProfit: (amount) => history.paidOut.push({ time: events.now(), amount }),
    buyQuote: (spending, coin) => {
      const tradedPair = requirePair(core, pair.quote, coin);
      const price = priceOf(tradedPair);
      const amount = affordableAmount(tradedPair, spending, price);
      trade(ledger, tradedPair, { side: 'buy', amount, price }, { from: home, of: id });
      return amount;
    },
    transfer: (type, direction, amount, coin = pair.quote) => {
      const isIn = direction === 'in';
      if (isIn) {
        countDeposit(type, amount, coin);
        ledger.move(home, ledgerAccount, coin, amount, type, id);
      } else {
        const paidToOthers = payOthers(type, amount, coin);
        ledger.move(ledgerAccount, home, coin, amount - paidToOthers, type, id);
      }
      const time = events.now();
      const value = coin === pair.quote ? amount : multiply(priceOf(pairOf(coin)), amount);
      if (type === 'profit') history.paidOut.push({ time, amount: value });
      else history.invested.push({ time, amount: isIn ? value : -value });
      // The transfer's record has the whole amount that left the bot. The leader's share is in the bot's record.
      const transfer = { type, direction, coin, amount: formatMoney(amount), create_time: time } as const;
      const transfer_id = core.createId();
      history.transfers.push({ ...transfer, transfer_id, status: 'success' });
      balanceWatches.restartAll();
      return { transfer_id };
    },
    at: (time, act) => cancelAtEnd(events.at(time, act)),
    atPrice: (side, price, act, tradedPair = pair) =>
      cancelAtEnd(events.atPrice({ pair: tradedPair, kind: 'last' }, side, moneyToNumber(price), act)),
    when: (pairs, canBeTrue, act) =>
      cancelAtEnd(
        events.when({
          lines: pairs.map((tradedPair) => ({ pair: tradedPair, kind: 'last' })),
          canBeTrue,
          act,
        }),
      ),
    trail: (way, share, act, tradedPair = pair) =>
      cancelAtEnd(
        followBestPrice(core, {
          line: { pair: tradedPair, kind: 'last' },
          way,
          distanceFrom: (best) => multiply(best, share),
          act,
        }),
      ),
    whenTotalValue,
    watchBalances,
  };
  return {
    desk,
    restartWatches: balanceWatches.restartAll,
    /** Cancels all timers and price watches of the bot. */
    cancelWatches: () => {
      for (const cancel of cancelFunctions) cancel();
      cancelFunctions.clear();
    },
  };
};

/** Whether the bot should sell its coins when it ends. `close_sell_model` counts if a request has both fields. */
export const isSelling = ({ close_sell_model, convert_into_earn_coin }: JsonObject) =>
  close_sell_model === undefined ? convert_into_earn_coin === true : close_sell_model !== 'NOT_SELL';
