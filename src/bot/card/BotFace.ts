import type { LucideIcon } from 'lucide-react-native';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { CardFields } from './cardFields';

/** Money that moves is coloured; whatever else is said stays plain. */
export type Tone = 'rise' | 'fall' | 'plain';

export interface Tag {
  text: string;
  tone?: Tone;
}

/** One value of a bot with its name, both ready to be shown. What isn't known is "--". */
export interface Figure {
  title: string;
  value: string;
  /** What it tells, for whoever looks for it: its title is in the user's language. */
  about?: 'invested' | 'low' | 'high' | 'price' | 'trigger' | 'returned';
  /** Stands quieter behind the value: a coin. */
  unit?: string;
  /** The same as a share of what was invested: "+2.5%". */
  percent?: string;
  tone?: Tone;
  /** From when it counts, where that isn't the bot's start; or that it is still to come. */
  since?: string;
  /** What it is made of opens with a tap, on the bot's own page. */
  explanation?: 'gridProfit' | 'positionProfit';
  /** What it means, in words: these open in the same way. */
  meaning?: string;
}

/** What the leader of a copied bot has put in or taken out, and what is in it since. */
export interface LeaderMove {
  amount: string;
  total: string;
}

/** The range that a leader has chosen, with its prices as they are shown; decimal texts. */
export interface LeaderRange {
  bottom: string;
  top: string;
  /** How many grids; nothing where that isn't told. */
  row?: string;
}

/** Something to know now. It leads to the action that helps, where there is one. */
export interface Tip {
  text: string;
  level: 'danger' | 'warning' | 'hint';
  /** The key of an action of this bot. */
  action?: string;
  /** Its user can do the same with the copy. */
  leader?: LeaderMove;
  range?: LeaderRange;
  onOpened?: () => void;
}

/** Something that can be done to a bot. */
export interface Action {
  /** `close`, `add`, `takeOut`, … */
  key: string;
  title: string;
  icon: LucideIcon;
  /** It can't be undone. */
  isFinal?: boolean;
  run: (bot: ExchangeOrder) => void;
}

/** What a bot that goes by the clock does next. */
export interface NextPurchase {
  /** Without it, this is an order. */
  title?: string;
  /** Milliseconds. */
  interval: number;
  /** When the interval began that runs now; nothing before the first purchase. */
  start?: number;
  /** What it takes of the user's balance; nothing where that was set aside. */
  needs?: { coin: string; amount: number };
  say: (left: number) => string;
}

/** How a kind of bot is shown: pure functions of the bot, which comes with its profit worked out at the latest prices. */
export interface BotFace {
  tags: ((bot: ExchangeOrder) => Tag[]) | undefined;
  /** All that it has earned; nothing for orders that earn nothing by themselves. */
  total: ((bot: ExchangeOrder, inDollars?: boolean) => Figure | undefined) | undefined;
  /** The most important first: a card in a list shows six. What counts in another coin can tell its money in dollars, too. */
  figures: (bot: ExchangeOrder, inDollars?: boolean) => Figure[];
  /** All that a card in a list shows instead, where users choose that by themselves. */
  listFigures: ((bot: ExchangeOrder, chosen: CardFields) => Figure[]) | undefined;
  /** The most urgent first. */
  tips: ((bot: ExchangeOrder) => Tip[]) | undefined;
  /** The way there tells as much as the profit: its card draws it. */
  hasCurve: boolean;
  /** For those that go by the clock, not by the price. */
  next: ((bot: ExchangeOrder) => NextPurchase | undefined) | undefined;
}
