import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import type { Core } from '../core';
import { debtsOf, type LedgerAccount } from '../ledger';
import { type Money, sumOf } from '../money';
import type { Deal } from '../spot/trade';

/** What a bot has bought or sold. */
export interface BotTrade extends Deal {
  id: string;
  time: number;
  pair: Pair;
  /** "open_position" and "close_position" for what begins and ends it. */
  tag?: string;
  /** In which direction, where a bot goes in two. */
  trend?: string;
  /** The trade of which this one closes what it has opened. */
  closes?: BotTrade;
  /** What it has brought for good, after all fees; also where what it closes was held from the start. */
  earned?: Money;
}

/** What users move into and out of running bots. */
export type Moved = 'profit' | 'investment' | 'margin';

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

/** What has happened to a bot. Its curve is worked out from this and from the ledger. */
export interface BotHistory {
  trades: BotTrade[];
  transfers: Transfer[];
  /** What was put in, or taken out again, in the quote coin. */
  invested: { time: number; amount: Money }[];
  earned: { time: number; amount: Money }[];
  /** What has left it as profit, in the quote coin: it has gained that all the same. */
  paidOut: { time: number; amount: Money }[];
}

/** What a bot may do with the money that it was given. Whatever it waits for ends with it. */
export interface Desk {
  id: string;
  pair: Pair;
  ledgerAccount: LedgerAccount;
  now: () => number;
  /** The latest price of the bot's own pair, or of the one that is named. */
  price: (pair?: Pair) => Money;
  balance: (coin: string) => Money;
  /** Everything in its purse, in the quote coin. */
  worth: () => Money;
  /** What the user could still put in. */
  available: (coin: string) => Money;
  /** What the user has put in and not taken out, in the quote coin. */
  invested: () => Money;
  trades: readonly BotTrade[];
  /** The pair of a coin with the bot's quote coin. */
  pairOf: (coin: string) => Pair;
  trade: (
    side: Deal['side'],
    amount: Money,
    price?: Money,
    about?: Partial<Pick<BotTrade, 'pair' | 'tag' | 'closes'>> & { rate?: Money },
  ) => BotTrade;
  /** Notes a trade that was made elsewhere, as one of the bot's own. */
  note: (trade: Omit<BotTrade, 'id' | 'time'>) => BotTrade;
  /** Notes a profit that no later price can take away. */
  earn: (amount: Money) => void;
  /** What it has gained counts as invested from now on; below 0, so much less does. */
  recount: (amount: Money) => void;
  /** So much of what has left it was no investment, but gained; below 0, lost. */
  payOut: (amount: Money) => void;
  /** Buys the bot's quote coin for its user, who pays with another one; gives what that brings. */
  buyQuote: (spending: Money, coin: string) => Money;
  /** Moves coins between the user's spot account and the bot. */
  move: (type: Moved, direction: 'in' | 'out', amount: Money, coin?: string) => { transfer_id: string };
  at: (time: number, act: () => void) => () => void;
  atPrice: (side: 'below' | 'above', price: Money, act: () => void, pair?: Pair) => () => void;
  /** For what hangs on several prices; `canBe` is asked about spans of time, too, by their lowest and highest prices. */
  when: (
    pairs: readonly Pair[],
    canBe: (lows: number[], highs: number[]) => boolean,
    act: () => void,
  ) => () => void;
  /** Goes with a price that rises or falls, and acts once it has turned back by a share of its best. */
  trail: (way: 'up' | 'down', share: Money, act: () => void, pair?: Pair) => () => void;
  /** Acts once all that the bot holds is worth so much, whatever it trades meanwhile. */
  whenWorth: (side: 'below' | 'above', worth: Money, act: () => void) => () => void;
  /** For what hangs on all that the bot holds: begins anew with each trade, until it leaves. */
  whileHolding: (begin: (leave: () => void) => (() => void) | undefined) => () => void;
  /** Something that the user can see is different now. */
  changed: () => void;
  /** Ends the bot, which must have begun. Only one that has done all that it should needs no reason. */
  end: (reason?: string, options?: Item) => void;
  /** Bots that run with money of this one, and give it back to it: they are counted as its own. */
  parts: readonly Holding[];
  openPart: (type: unknown, request: Item) => Holding;
  endPart: (part: Holding, options: Item) => void;
  core: Core;
}

/** An order that waits at the market. */
export interface OpenOrder {
  side: Deal['side'];
  price: Money;
  amount: Money;
  pair?: Pair;
  trend?: string;
}

/** A running bot of some kind. */
export interface Bot {
  /** What only its kind has. */
  record: () => object;
  /** Sells what must be sold; its purse goes back to the user afterwards. The reason is that of its end. */
  close: (options: Item, reason?: string) => void;
  actions?: Record<string, (body: Item) => unknown>;
  /** What some of these actions would come to: asked before they are taken, and judged by the same rules. */
  checks?: Record<string, (body: Item) => object>;
  /** The orders by which it trades next, the nearest first. */
  orders?: () => OpenOrder[];
  /** What only its kind can tell, by the last part of the path. */
  lists?: Record<string, (query: Record<string, string>) => object>;
  /** The profit that can be taken out now, in the quote coin. */
  extractable?: () => Money;
  /** What it has gained, where that isn't what its coins are worth more: leaders get their part of this. */
  gained?: () => { coin: string; amount: Money };
  /** The price at which it has promised to sell its coins, however high that of the market is. */
  mustSellAt?: () => Money | undefined;
  /** A copy hears here what its leader has done with one of the leader's parts; "start" and "end" are told, too. */
  follow?: (action: string, body: Item, part: Holding) => void;
}

export interface Terms {
  /** What it takes from the user's spot account. Where a least is named, that will do if there isn't more. */
  funds: [coin: string, amount: Money, least?: Money][];
  /** The smallest investment, as check paths tell it. */
  least: Money;
  /** What it would do, for check paths to tell. */
  preview?: object;
}

/** A kind of bot: what it asks for, and how it lives. */
export interface Kind {
  type: string;
  /** False for what keeps money like a bot, and is none. */
  isBot?: boolean;
  /** An order by hand: it travels like a bot, but its user doesn't see it as one. */
  isOrder?: true;
  /** Fills in what a request lacks, such as the pair that a copy takes from its leader. */
  complete?: (request: Item) => Item;
  /** Refuses what can't be started. What has passed is accepted. */
  terms: (request: Item, pair: Pair, core: Core) => Terms;
  start: (desk: Desk, request: Item) => Bot;
  /** What a request would come to, also one with too little money. */
  estimate?: (request: Item, pair: Pair, core: Core) => object;
  /** The most that all copies of one bot can put into what it buys. */
  most?: Money;
  /** The most that each of its parts can hold for a given sum. */
  mostPerPart?: (request: Item, pair: Pair, core: Core) => Money;
}

export interface Holding {
  id: string;
  userId: string;
  kind: Kind;
  pair: Pair;
  ledgerAccount: LedgerAccount;
  request: Item;
  clientId?: string;
  createTime: number;
  closeTime: number;
  status: 'open' | 'closed' | 'canceled';
  reason?: string;
  names: Item;
  bot: Bot;
  history: BotHistory;
  /** How it stood when it ended. */
  last?: object;
  /** What its user has done to it while it ran. */
  changes: { time: number; action: string; body: Item }[];
  /** How it is shared with others, if it is. */
  share?: Share;
  /** What its followers have given to its user, in its quote coin. */
  received: Money;
  following?: Following;
  /** The bot that this one is a part of. */
  whole?: Whole;
  parts: Holding[];
  /** What it has given back when it ended. */
  returned?: [coin: string, amount: Money][];
}

/** Whom a copy follows, and what that costs. */
export interface Following {
  leader: Holding;
  /** Which part of its gain the leader gets: as it stood when the copy began, whatever is asked of others later. */
  share: Money;
  given: Money;
  /** What has been put into the copy, less all that has left it: what it is worth beyond that, it has gained. */
  put: Money;
}

/** A bot with parts, which can begin before it runs itself. */
export type Whole = Omit<Holding, 'bot'>;

/** What others may see of a bot and copy. */
export interface Share {
  id: string;
  settings: Item;
  /** It stands in the list of bots to copy. A link alone shows a bot only to those who have it. */
  isListed?: boolean;
  /** Moderators have put it before all others, or among what experts see first, or out of all lists. */
  isOnTop?: boolean;
  isForExperts?: boolean;
  isHidden?: boolean;
  /** Only those whom its owner has invited may copy it. */
  isInviteOnly?: boolean;
  /** Over which coins a copy spreads its money; without them it trades the leader's coin alone. */
  coins?: readonly { base: string; ratio: string; signal_param?: string }[];
}

/** Where the money of a bot lies, with what it has borrowed and what its parts have. */
export const pursesOf = ({
  ledgerAccount,
  parts,
}: Pick<Holding, 'ledgerAccount' | 'parts'>): LedgerAccount[] => [
  ledgerAccount,
  debtsOf(ledgerAccount),
  ...parts.flatMap(pursesOf),
];

/** How a bot stands, or stood at its end. */
export const recordOf = ({ bot, last }: Holding): Item => ({ ...(last ?? bot.record()) });

export const isRunning = ({ status }: Pick<Holding, 'status'>): boolean => status === 'open';

/** What its user has put in and not taken out, in the quote coin. */
export const investedIn = ({ history }: Holding): Money => sumOf(history.invested, ({ amount }) => amount);
