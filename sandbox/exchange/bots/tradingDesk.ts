// Describes what a simulated bot can do with its money.

import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import type { ExchangeCore } from '../core';
import type { LedgerAccount } from '../ledger';
import type { Money } from '../money';
import type { Deal } from '../spot/trade';
import type { BotTrade, TransferKind } from './history';

interface Balances {
  botBalance: (coin: string) => Money;
  /** Value of all coins of the bot and its parts, in the quote coin. */
  totalValue: () => Money;
  /** What the user could still add. */
  userAvailable: (coin: string) => Money;
  /** What the user has added and not withdrawn, in the quote coin. */
  invested: () => Money;
  /** Profit that has left the bot, in the quote coin. */
  paidOutProfit: () => Money;
}

interface Trading {
  trades: readonly BotTrade[];
  /** The latest price, by default of the bot's own pair. */
  price: (pair?: Pair) => Money;
  /** The pair of a coin with the bot's quote coin. */
  pairOf: (coin: string) => Pair;
  /** Trades at a price, by default the latest one. `rate` is the fee rate. */
  trade: (
    side: Deal['side'],
    amount: Money,
    price?: Money,
    details?: Partial<Pick<BotTrade, 'pair' | 'tag' | 'closes'>> & { rate?: Money },
  ) => BotTrade;
  /** Buys the bot's quote coin with another coin of the user's account. Returns the bought amount. */
  buyQuote: (spending: Money, coin: string) => Money;
  /** Moves coins between the user's account and the bot. */
  transfer: (
    type: TransferKind,
    direction: 'in' | 'out',
    amount: Money,
    coin?: string,
  ) => { transfer_id: string };
}

/** Adds entries to the bot's history. Moves no coins. */
interface Recording {
  /** Records a trade that another service has made for the bot. */
  recordTrade: (trade: Omit<BotTrade, 'id' | 'time'>) => BotTrade;
  /** Records profit that the bot has realized, and still holds. */
  recordProfit: (amount: Money) => void;
  /** Records profit that has left the bot. A negative amount is a loss. */
  recordPaidOutProfit: (amount: Money) => void;
  /** Corrects the recorded investment, for example after a transfer that has also moved profit. Can be negative. */
  recordInvestment: (amount: Money) => void;
}

/** For copies, whose leaders get a share of the profit. Amounts are in the quote coin. */
interface ProfitSharing {
  /** The leader's share of a profit that a copy reinvests. 0 for other bots. */
  leaderShareOf: (profit: Money) => Money;
  payLeader: (amount: Money) => void;
}

type Cancel = () => void;

/** Timers and price watches. Each returns a function that cancels it. All of them end with the bot. */
interface Watches {
  at: (time: number, act: () => void) => Cancel;
  atPrice: (side: 'below' | 'above', price: Money, act: () => void, pair?: Pair) => Cancel;
  /**
   * Acts when a condition on several prices holds. `canBeTrue` receives the lowest and highest prices of a time span, and returns
   * whether the condition can hold within it.
   */
  when: (
    pairs: readonly Pair[],
    canBeTrue: (lows: number[], highs: number[]) => boolean,
    act: () => void,
  ) => Cancel;
  /** Trails the highest or lowest price, and acts when the price has moved back by `share` (a fraction) of it. */
  trail: (direction: 'up' | 'down', share: Money, act: () => void, pair?: Pair) => Cancel;
  /** Acts when the bot's total value reaches a level. Both are updated after each trade and transfer. */
  whenTotalValue: (side: 'below' | 'above', levelNow: () => Money, act: () => void) => Cancel;
  /**
   * For conditions that depend on the bot's balances: replaces the watch after each trade and transfer. `startWatch` starts it with
   * the current balances. It can call `stopWatching` to end the replacing, too.
   */
  watchBalances: (startWatch: (stopWatching: () => void) => Cancel | undefined) => Cancel;
}

/** What the code of a bot type can do with the bot's money. */
export interface TradingDesk extends Balances, Trading, Recording, ProfitSharing, Watches {
  id: string;
  pair: Pair;
  ledgerAccount: LedgerAccount;
  core: ExchangeCore;
  now: () => number;
  /** Sends the changed record to the user. Call this after changes by timers and prices; after `actions`, it is sent anyway. */
  changed: () => void;
  /**
   * Ends the bot, which must have started. `reason` is a code such as "loss_stop" or "user_cancel"; without one, the bot counts
   * as completed. `Bot.close` receives the `options`.
   */
  end: (reason?: string, options?: JsonObject) => void;
}
