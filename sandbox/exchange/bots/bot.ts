// Describes simulated bots. A `Kind` is a type of bot, such as a grid. Its `start` creates a `Bot`, which acts for one user. The
// `Holding` stores this bot together with its money and history, also after its end.

import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import type { ExchangeCore } from '../core';
import { debtAccountOf, type LedgerAccount } from '../ledger';
import { type Money, sumOf } from '../money';
import type { Deal } from '../spot/trade';
import type { BotHistory } from './history';
import type { Share } from './share';
import type { TradingDesk } from './tradingDesk';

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

/** Desk of bots that can have parts: other bots, which run with money of this one and return it at their end. */
export interface ParentDesk extends TradingDesk {
  parts: readonly Holding[];
  openPart: (type: unknown, request: JsonObject) => Holding;
  endPart: (part: Holding, options: JsonObject) => void;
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
  start: (desk: ParentDesk, request: JsonObject) => Bot;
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
  parent?: ParentHolding;
  /** Bots that run with money of this one. */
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
