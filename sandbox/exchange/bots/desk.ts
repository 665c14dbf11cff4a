// Lets simulated bots trade with their money.

import type { PriceSeries } from '../../market/market';
import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import { type ExchangeCore, requirePair } from '../core';
import { followBestPrice } from '../futures/followBestPrice';
import type { LedgerAccount } from '../ledger';
import { formatMoney, type Money, moneyToNumber, multiply, sumOf } from '../money';
import { affordableAmount, trade } from '../spot/trade';
import { type BotHistory, type Holding, ledgerAccountsOf, type TradingDesk, type TransferKind } from './bot';

interface Owner {
  id: string;
  pair: Pair;
  ledgerAccount: LedgerAccount;
  /** The user's account, or the parent bot's: it provides the money and receives it at the end. */
  home: LedgerAccount;
  history: BotHistory;
  parts: Holding[];
}

/** Functions that `createHoldings` provides. */
interface DeskCallbacks extends Pick<
  TradingDesk,
  'changed' | 'end' | 'openPart' | 'endPart' | 'leaderPart' | 'payLeader'
> {
  /**
   * Called for each transfer. Of a withdrawal, pays out the part that isn't the user's, such as the leader's share of a copy's
   * profit, and returns it. Deposits are passed as negative amounts: they are added to the investment, above which a copy's value
   * is profit, and return 0.
   */
  shareOut: (type: TransferKind, withdrawnAmount: Money, coin: string) => Money;
  /** Parent bot, if this bot is a part of one. It also records the trades and profits of its parts. */
  above?: { history: BotHistory; restartWatches: () => void };
}

/** Creates the functions of a `TradingDesk`, which explains them. `leave` cancels all timers and price watches of the bot. */
export const openTradingDesk = (
  core: ExchangeCore,
  owner: Owner,
  { shareOut, above, ...others }: DeskCallbacks,
) => {
  const { id, pair, ledgerAccount, home, history, parts } = owner;
  const { events, ledger, priceOf } = core;

  /** Functions that cancel the bot's timers and price watches. */
  const pendingStops = new Set<() => void>();
  const track = (stop: () => void) => {
    pendingStops.add(stop);
    return () => {
      stop();
      pendingStops.delete(stop);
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

  /** Functions that restart the watches of `watchHoldings`, as trades and transfers change the watched balances. */
  const watches = new Set<() => void>();
  const watchHoldings: TradingDesk['watchHoldings'] = (startWatch) => {
    let stop: (() => void) | undefined;
    const stopWatching = () => {
      watches.delete(restart);
      stop?.();
    };
    const restart = () => {
      stop?.();
      stop = startWatch(stopWatching);
    };
    watches.add(restart);
    restart();
    return track(stopWatching);
  };
  const whenTotalValue: TradingDesk['whenTotalValue'] = (side, levelNow, act) =>
    watchHoldings((stopWatching) => {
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
  const restartWatches = () => {
    for (const restart of watches) restart();
  };

  const addTrade: TradingDesk['recordTrade'] = (details) => {
    const botTrade = { ...details, id: `${id}-${history.trades.length + 1}`, time: events.now() };
    history.trades.push(botTrade);
    restartWatches();
    above?.history.trades.push(botTrade);
    above?.restartWatches();
    return botTrade;
  };

  const desk: TradingDesk = {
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
    paidOut: () => sumOf(history.paidOut, ({ amount }) => amount),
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
      for (const account of [history, above?.history]) account?.earned.push({ time: events.now(), amount });
    },
    adjustInvested: (amount) => history.invested.push({ time: events.now(), amount }),
    payOut: (amount) => history.paidOut.push({ time: events.now(), amount }),
    buyQuote: (spending, coin) => {
      const tradedPair = requirePair(core, pair.quote, coin);
      const price = priceOf(tradedPair);
      const amount = affordableAmount(tradedPair, spending, price);
      trade(ledger, tradedPair, { side: 'buy', amount, price }, { from: home, of: id });
      return amount;
    },
    transfer: (type, direction, amount, coin = pair.quote) => {
      const isIn = direction === 'in';
      const paidToOthers = shareOut(type, isIn ? -amount : amount, coin);
      const [from, to] = isIn ? [home, ledgerAccount] : [ledgerAccount, home];
      ledger.move(from, to, coin, amount - paidToOthers, type, id);
      const time = events.now();
      const value = coin === pair.quote ? amount : multiply(priceOf(pairOf(coin)), amount);
      if (type === 'profit') history.paidOut.push({ time, amount: value });
      else history.invested.push({ time, amount: isIn ? value : -value });
      // The transfer's record has the whole amount that left the bot. The leader's share is in the bot's record.
      const transfer = { type, direction, coin, amount: formatMoney(amount), create_time: time } as const;
      const transfer_id = core.createId();
      history.transfers.push({ ...transfer, transfer_id, status: 'success' });
      restartWatches();
      return { transfer_id };
    },
    at: (time, act) => track(events.at(time, act)),
    atPrice: (side, price, act, tradedPair = pair) =>
      track(events.atPrice({ pair: tradedPair, kind: 'last' }, side, moneyToNumber(price), act)),
    when: (pairs, canBeTrue, act) =>
      track(
        events.when({
          lines: pairs.map((tradedPair) => ({ pair: tradedPair, kind: 'last' })),
          canBeTrue,
          act,
        }),
      ),
    trail: (way, share, act, tradedPair = pair) =>
      track(
        followBestPrice(core, {
          line: { pair: tradedPair, kind: 'last' },
          way,
          distanceFrom: (best) => multiply(best, share),
          act,
        }),
      ),
    whenTotalValue,
    watchHoldings,
  };
  return {
    desk,
    restartWatches,
    leave: () => {
      for (const stop of pendingStops) stop();
      pendingStops.clear();
    },
  };
};

/** Whether the bot should sell its coins when it ends. `close_sell_model` counts if a request has both fields. */
export const isSelling = ({ close_sell_model, convert_into_earn_coin }: JsonObject) =>
  close_sell_model === undefined ? convert_into_earn_coin === true : close_sell_model !== 'NOT_SELL';
