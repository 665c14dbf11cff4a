import type { ComponentType } from 'react';
import type { RowTopic } from '@/bot/create/summary';
import type { MarketSignal } from '@/bot/martingale/signals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { OpenPosition } from './openPosition';
import type { Round } from './records/rounds';

export interface TabProps {
  bot: ExchangeOrder;
  /** What can't be seen asks no server and follows no price. */
  isVisible: boolean;
}

/** A tab of a bot's page. Each is one component for all kinds. */
export type TabKey = 'report' | 'openOrders' | 'holdings' | 'records' | 'followers' | 'parameters';

/** One thing that a bot was told to do. What isn't known is "--". */
export interface ParameterRow {
  title: string;
  value: string;
  about?: RowTopic;
  /** The key of the action that changes it. */
  action?: string;
  /** Changes it where no action of the whole bot does. */
  onPress?: () => void;
  /** Shows more of it, and changes nothing. */
  onOpen?: () => void;
}

/** One list of what happened to a bot: trades, rounds, changes, transfers, … */
export interface RecordSection {
  /** Kept while the bot changes: `trades`, `rounds`, `margin`, … */
  key: RecordKey;
  title: string;
  List: ComponentType<TabProps>;
}

/** Everything that is recorded of bots. */
export type RecordKey =
  | 'trades'
  | 'parts'
  | 'days'
  | 'payments'
  | 'rounds'
  | 'signals'
  | 'rebalances'
  | 'changes'
  | 'adjustments'
  | 'position'
  | 'reinvestments'
  | 'funding'
  | 'income'
  | 'interest'
  | 'margin'
  | 'investment'
  | 'profit'
  | 'operations';

/** A part of the page on which everybody sees a published bot, below its return. Each is one component for all kinds. */
export type SectionKey =
  | 'range'
  | 'lockFund'
  | 'dualRounds'
  | 'strategies'
  | 'shares'
  | 'signals'
  | 'income'
  | 'actions'
  | 'copiers'
  | 'changes'
  | 'settings';

/** What the page of a kind of bot holds, beside its report, which all have. */
export interface BotDetail {
  /** What a line can show of its time: how its profit came about, or at which rate its money is lent. */
  curve: 'profit' | 'rate' | undefined;
  /** It has two sides, and tells of one at a time. */
  hasSides: boolean;
  /** What waits at the market: the two sides of a grid, or the steps of a round. */
  openOrders: 'grid' | 'round' | undefined;
  hasHoldings: boolean;
  /** What it holds until its signal turns, out of its latest round: its user can close that sooner. */
  position: ((bot: ExchangeOrder, latest: Round | undefined) => OpenPosition | undefined) | undefined;
  /** `symbol`: its pair; `signals`: those of the market, by which a martingale can begin its rounds. */
  parameters:
    | ((bot: ExchangeOrder, symbol: ExchangeSymbol, signals?: readonly MarketSignal[]) => ParameterRow[])
    | undefined;
  /** The same for others, where its own page tells them among its figures. */
  settings: ((bot: ExchangeOrder) => ParameterRow[]) | undefined;
  /** The most asked-for first. */
  records: (bot: ExchangeOrder) => readonly RecordKey[];
  /** What others see of it once it is published, the most important first. */
  sections: readonly SectionKey[];
}
