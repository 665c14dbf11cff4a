// Describes simulated bots.

import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import type { ExchangeCore } from '../core';
import { debtAccountOf, type LedgerAccount } from '../ledger';
import { type Money, sumOf } from '../money';
import type { Deal } from '../spot/trade';

/** A filled order of a bot. */
export interface BotTrade extends Deal {
  id: string;
  time: number;
  pair: Pair;
  /** "open_position" and "close_position" for the first and last trades of a position. */
  tag?: string;
  /** Long or short, for bots that trade both. */
  trend?: string;
  /** The opening trade that this one closes. */
  closes?: BotTrade;
  /** Realized profit after all fees. Also set if the trade closes part of the initial position. */
  earned?: Money;
}

/** Whether a trade closes what the bot has opened before. Grids count only these trades: a purchase and its sale are one. */
export const isClosingTrade = ({ earned }: BotTrade) => earned !== undefined;

/** What users move into and out of running bots. */
export type TransferKind = 'profit' | 'investment' | 'margin';

export interface Transfer {
  transfer_id: string;
  type: string;
  direction: 'in' | 'out';
  coin: string;
  amount: string;
  status: 'pending' | 'success' | 'error';
  error?: string;
  create_time: number;
}

/** Events of a bot. Its charts are calculated from them and from the ledger. */
export interface BotHistory {
  trades: BotTrade[];
  transfers: Transfer[];
  /** Deposits into the bot, and withdrawals as negative amounts, in the quote coin. */
  invested: { time: number; amount: Money }[];
  /** Realized profit, in the quote coin. */
  earned: { time: number; amount: Money }[];
  /** Profit that has left the bot, in the quote coin. It still counts towards the total profit. */
  paidOut: { time: number; amount: Money }[];
}

/** What the code of a bot type can do with the bot's money. All its timers and price watches end with the bot. */
export interface TradingDesk {
  id: string;
  pair: Pair;
  ledgerAccount: LedgerAccount;
  now: () => number;
  /** The latest price, by default of the bot's own pair. */
  price: (pair?: Pair) => Money;
  botBalance: (coin: string) => Money;
  /** Value of all coins of the bot, in the quote coin. */
  totalValue: () => Money;
  /** What the user could still add. */
  userAvailable: (coin: string) => Money;
  /** What the user has added and not withdrawn, in the quote coin. */
  invested: () => Money;
  /** Profit that has left the bot, in the quote coin. */
  paidOut: () => Money;
  trades: readonly BotTrade[];
  /** The pair of a coin with the bot's quote coin. */
  pairOf: (coin: string) => Pair;
  /** Trades at a price, by default the latest one. `rate` is the fee rate. */
  trade: (
    side: Deal['side'],
    amount: Money,
    price?: Money,
    details?: Partial<Pick<BotTrade, 'pair' | 'tag' | 'closes'>> & { rate?: Money },
  ) => BotTrade;
  /** Records a trade that another service has made for the bot. */
  recordTrade: (trade: Omit<BotTrade, 'id' | 'time'>) => BotTrade;
  /** Records realized profit. */
  recordProfit: (amount: Money) => void;
  /** Corrects the invested amount without moving coins, for example when profit is reinvested. Can be negative. */
  adjustInvested: (amount: Money) => void;
  /** Records an amount that has left the bot as paid-out profit; a negative one as a loss. Moves no coins. */
  payOut: (amount: Money) => void;
  /** The leader's share of a profit that a copy reinvests, in the quote coin. 0 for other bots. */
  leaderPart: (profit: Money) => Money;
  payLeader: (amount: Money) => void;
  /** Buys the bot's quote coin with another coin of the user's account. Returns the bought amount. */
  buyQuote: (spending: Money, coin: string) => Money;
  /** Moves coins between the user's account and the bot. */
  transfer: (
    type: TransferKind,
    direction: 'in' | 'out',
    amount: Money,
    coin?: string,
  ) => { transfer_id: string };
  /** Acts at a time, or when a price is reached. As with all watches below, the returned function cancels it. */
  at: (time: number, act: () => void) => () => void;
  atPrice: (side: 'below' | 'above', price: Money, act: () => void, pair?: Pair) => () => void;
  /**
   * Acts when a condition on several prices holds. `canBeTrue` receives the lowest and highest prices of a time span, and returns
   * whether the condition can hold within it.
   */
  when: (
    pairs: readonly Pair[],
    canBeTrue: (lows: number[], highs: number[]) => boolean,
    act: () => void,
  ) => () => void;
  /** Trails the highest or lowest price, and acts when the price has moved back by `share` (a fraction) of it. */
  trail: (direction: 'up' | 'down', share: Money, act: () => void, pair?: Pair) => () => void;
  /** Acts when the bot's total value reaches a level. Both are updated after each trade and transfer. */
  whenTotalValue: (side: 'below' | 'above', levelNow: () => Money, act: () => void) => () => void;
  /**
   * For conditions on all holdings: runs `startWatch` now and again after each trade, until `stopWatching` is called.
   * `startWatch` returns a function that cancels its watch.
   */
  watchHoldings: (startWatch: (stopWatching: () => void) => (() => void) | undefined) => () => void;
  /** Sends the changed record to the user. Call this after changes by timers and prices; after `actions`, it is sent anyway. */
  changed: () => void;
  /**
   * Ends the bot, which must have started. `reason` is a code such as "loss_stop" or "user_cancel"; without one, the bot counts
   * as completed. `Bot.close` receives the `options`.
   */
  end: (reason?: string, options?: JsonObject) => void;
  /** Bots that run with money of this bot and return it at their end. Their values are included in this bot's. */
  parts: readonly Holding[];
  openPart: (type: unknown, request: JsonObject) => Holding;
  endPart: (part: Holding, options: JsonObject) => void;
  core: ExchangeCore;
}

/** An order of a bot that is not filled yet. */
export interface OpenOrder {
  side: Deal['side'];
  price: Money;
  amount: Money;
  pair?: Pair;
  trend?: string;
}

/** A running bot. Each bot type has its own implementation. */
export interface Bot {
  /** Fields that only this bot type has. */
  record: () => object;
  /** Sells what must be sold. Afterwards, the remaining coins return to the user. `reason` says why the bot ends. */
  close: (options: JsonObject, reason?: string) => void;
  /** Changes of the running bot that the user can request, by name. They take precedence over actions that all bots have. */
  actions?: Record<string, (body: JsonObject) => unknown>;
  /** Previews of these actions, with the same validation. */
  checks?: Record<string, (body: JsonObject) => object>;
  /** Open orders, the nearest first. */
  orders?: () => OpenOrder[];
  /** Lists that only this bot type has, by the last part of the request's path. */
  lists?: Record<string, (query: Record<string, string>) => object>;
  /** The profit that can be withdrawn now, in the quote coin. */
  extractable?: () => Money;
  /** Profit on which the leader's share is based, if it differs from the increase in value. */
  gained?: () => { coin: string; amount: Money };
  /** Agreed price at which the bot will sell its coins, even if the market price is higher. */
  agreedSellPrice?: () => Money | undefined;
  /** Called on a copy when a part of its leader's bot changes: with the leader's action, or with "start" or "end". */
  follow?: (action: string, body: JsonObject, part: Holding) => void;
}

export interface Terms {
  /** Coins to take from the user's account. With a minimum, any available amount between the two is accepted. */
  funds: [coin: string, amount: Money, minInvestment?: Money][];
  /** The smallest investment, as returned by check requests. */
  minInvestment: Money;
  /** Expected values that check requests return. */
  preview?: object;
}

/** A bot type: its validation, and how it starts. */
export interface Kind {
  /** Name of the type in requests and responses. */
  type: string;
  /** False for investments that are not bots, such as loans. Undefined for bots and manual orders. */
  isBot?: boolean;
  /** Set for manual orders, which are sent like a bot but not shown as one. */
  isOrder?: true;
  /** Fills in missing fields of a request, such as the pair that a copy takes from its leader. */
  complete?: (request: JsonObject) => JsonObject;
  /** Validates a request and rejects it if the bot can't start. */
  terms: (request: JsonObject, pair: Pair, core: ExchangeCore) => Terms;
  start: (desk: TradingDesk, request: JsonObject) => Bot;
  /** Expected values of a request, even if the user has too little money for it. */
  estimate?: (request: JsonObject, pair: Pair, core: ExchangeCore) => object;
  /** Maximum that all copies of a bot can invest together in its coin. */
  maxTotalInvestment?: Money;
  /** Maximum that each part of the bot can hold for a given investment. */
  maxPerPart?: (request: JsonObject, pair: Pair, core: ExchangeCore) => Money;
}

/** Money of the exchange with which a bot runs: see `openWithLoan`. */
export interface Loan {
  coin: string;
  amount: Money;
  /** Profit goes back to the exchange, too. The user can't add own money to such a bot. */
  isProfitForExchange?: boolean;
  /** Actions that the user may take. Set if other actions could withdraw the loan. */
  allowed?: readonly string[];
  /** The part of the loan that the bot has lost. Set at the end. */
  coveredLoss?: Money;
}

/** Something that holds a user's money for some time, also after its end: mostly a bot, but also an order or a loan. */
export interface Holding {
  id: string;
  userId: string;
  kind: Kind;
  pair: Pair;
  ledgerAccount: LedgerAccount;
  request: JsonObject;
  /** Id that the app sent with the request, to find the bot after a lost response. */
  clientId?: string;
  createTime: number;
  /** 0 while the bot runs. */
  closeTime: number;
  status: 'open' | 'closed' | 'canceled';
  reason?: string;
  /** The bot's name and notes, as they are in its record. */
  names: JsonObject;
  bot: Bot;
  history: BotHistory;
  /** Record at the time when the bot ended. */
  finalRecord?: object;
  /** Actions of the user on the running bot. */
  changes: { time: number; action: string; body: JsonObject }[];
  /** Set if other users can see the bot. */
  share?: Share;
  /** Profit share received from copies, in the quote coin. */
  received: Money;
  following?: LeaderRelation;
  /** The bot that this one is a part of. */
  whole?: ParentHolding;
  parts: Holding[];
  /** Money of the exchange with which the bot runs, such as a bonus. The user only owns what is left after it. */
  loan?: Loan;
  /** Coins that were returned to the user when the bot ended. */
  returned?: [coin: string, amount: Money][];
}

/** Relation of a copy to its leader, or to the expert whose signals it follows. */
export interface LeaderRelation {
  userId: string;
  nickname: unknown;
  /** The leader's bot. Experts have none. */
  leader?: Holding;
  /** The leader's share of the copy's profit, as a fraction. Fixed when the copy starts, also if the leader changes it later. */
  share: Money;
  /** The part of the profit that the leader has received so far. */
  given: Money;
  /** Deposits into the copy minus withdrawals. The copy's value above it is profit. */
  netDeposits: Money;
}

/** A bot with parts. Parts can start before the bot itself runs. */
export type ParentHolding = Omit<Holding, 'bot'>;

/** How a bot is shared with other users. */
export interface Share {
  id: string;
  settings: JsonObject;
  /** Shown in the list of bots to copy. Otherwise only users with the link can see it. */
  isListed?: boolean;
  /** Time of publication. Undefined for bots that were published when they started. */
  listedTime?: number;
  /** Set by moderators. `isOnTop` and `isPinnedForExperts` pin the bot in the general and the experts' feed. */
  isOnTop?: boolean;
  isPinnedForExperts?: boolean;
  isHidden?: boolean;
  /** Only users invited by the owner can copy it. */
  isInviteOnly?: boolean;
  /** Coins among which a copy distributes its money. Without them, it only trades the leader's coin. */
  coins?: readonly { base: string; ratio: string; signal_param?: string }[];
}

/** Ledger accounts of a bot, including its debts and its parts. */
export const ledgerAccountsOf = ({
  ledgerAccount,
  parts,
}: Pick<Holding, 'ledgerAccount' | 'parts'>): LedgerAccount[] => [
  ledgerAccount,
  debtAccountOf(ledgerAccount),
  ...parts.flatMap(ledgerAccountsOf),
];

/** The bot's current record, or the last one if it has ended. */
export const recordOf = ({ bot, finalRecord }: Holding): JsonObject => ({ ...(finalRecord ?? bot.record()) });

export const isRunning = ({ status }: Pick<Holding, 'status'>): boolean => status === 'open';

/** What the user has invested and not withdrawn, in the quote coin. */
export const investedIn = ({ history }: Holding): Money => sumOf(history.invested, ({ amount }) => amount);
