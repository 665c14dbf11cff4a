import type { LucideIcon } from 'lucide-react-native';
import type { ForKind } from '@/bot/byBotType';
import type { BotType } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { CardFields } from './cardFields';

// `BotPresentation`, at the end, describes what the card of a bot shows. The types before it are the parts of a card.

/** Profits and losses are coloured, all other values are plain. */
export type Tone = 'rise' | 'fall' | 'plain';

export interface Tag {
  text: string;
  tone?: Tone;
}

/** A labelled value, formatted for display. Unknown values are "--". */
export interface Figure {
  title: string;
  value: string;
  /** Language-independent id of the value, to find it in a list. */
  about?: 'invested' | 'low' | 'high' | 'price' | 'trigger' | 'returned' | 'yearlyReturn';
  /** Coin, shown in a weaker colour after the value. */
  unit?: string;
  /** Value relative to the investment, such as "+2.5%". */
  percent?: string;
  tone?: Tone;
  /** Start of the period that the value covers, such as "since reinvesting", if it isn't the start of the bot. */
  since?: string;
  /** The bot's own page has a sheet with the components of this profit, which opens on tap. */
  breakdown?: 'gridProfit' | 'positionProfit';
  /** Explanation in a dialog that opens on tap. */
  meaning?: string;
}

/** An amount that the leader of a copied bot added or withdrew, and the total investment after it. */
export interface LeaderTransfer {
  amount: string;
  total: string;
}

/** Price range that the leader has set. Prices are decimal texts as displayed: inverted for coin-margined pairs. */
export interface LeaderRange {
  bottom: string;
  top: string;
  /** Number of grids, if known. */
  row?: string;
}

/** A notice on a card, with the action that resolves it, if any. */
export interface Tip {
  text: string;
  level: 'danger' | 'warning' | 'hint';
  /** Key of the bot's `Action` that resolves it. */
  action?: string;
  /** For "add" and "takeOut": the leader's transfer, which the user can repeat with the copy. */
  leader?: LeaderTransfer;
  /** For "adjust": the leader's new range, which the user can apply to the copy. */
  range?: LeaderRange;
  /** Called when the user follows the tip. */
  onOpened?: () => void;
}

export interface Action {
  /** Such as `close`, `add` or `takeOut`. */
  key: string;
  title: string;
  icon: LucideIcon;
  /** Can't be undone; shown as dangerous. */
  isFinal?: boolean;
  run: (bot: ExchangeOrder) => void;
}

/**
 * What a card counts down to: the next trade of a bot that trades at fixed intervals, or the release of locked funds. The event is
 * due at `start` + `interval`. If a trade was missed then, the next one is due after another `interval`, and so on.
 */
export interface NextEvent {
  /** Default: a title for the next order. */
  title?: string;
  /** Milliseconds. */
  interval: number;
  /** Time in milliseconds, usually that of the last trade. */
  start: number;
  /** Amount that a purchase takes from the user's account balance. Undefined if the money is already in a bot. */
  fromBalance?: { coin: string; amount: number };
  /** Text for the remaining time in milliseconds. */
  textFor: (remainingTime: number) => string;
}

/** How a type of bot is displayed. All functions expect a bot whose profit is calculated at the latest prices. */
export interface BotPresentation {
  tags: ((bot: ExchangeOrder) => Tag[]) | undefined;
  /** Most important first, as list cards show only six. `inDollars`: converts amounts of bots that count in another coin. */
  figures: (bot: ExchangeOrder, inDollars?: boolean) => Figure[];
  /** Replaces `figures` on list cards of bots whose users choose the fields. */
  listFigures: ((bot: ExchangeOrder, selectedFields: CardFields) => Figure[]) | undefined;
  /** The most urgent first. Views call `tipsOf`, as these tips don't apply to bots that are closing. */
  tips: ((bot: ExchangeOrder) => Tip[]) | undefined;
  /** Tips for a bot that is closing. Most types have none. */
  closingTips?: (bot: ExchangeOrder) => Tip[];
  /** The card shows a profit chart. */
  hasChart: boolean;
  /** The event to which the card counts down, if any. */
  next: ((bot: ExchangeOrder) => NextEvent | undefined) | undefined;
}
/** Presentation of one bot type, or of several that share it. */
export type PresentationOf<Type extends BotType> = ForKind<BotPresentation, Type>;
