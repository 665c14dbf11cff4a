import type { ComponentType } from 'react';
import type { RowTopic } from '@/bot/create/summary';
import type { MarketSignal } from '@/bot/martingale/signals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { OpenPosition } from './openPosition';
import type { Round } from './records/rounds';

export interface TabProps {
  bot: ExchangeOrder;
  /** Hidden tabs send no requests and subscribe to no prices. */
  isVisible: boolean;
}

/** Tabs of a bot's page, used by all bot types. */
export type TabKey = 'report' | 'openOrders' | 'holdings' | 'records' | 'followers' | 'parameters';

/** A setting of a bot. Unknown values are "--". */
export interface ParameterRow {
  title: string;
  value: string;
  /** Identifies the setting in code, as `title` is translated. */
  about?: RowTopic;
  /** Key of the action in the bot's menu that changes the setting. Without such an action, set `onPress`. */
  action?: string;
  /** Changes the setting, instead of `action` if both are set. */
  onPress?: () => void;
  /** Shows details without changing anything. */
  onOpen?: () => void;
}

/** One list in the history of a bot, such as trades or transfers. */
export interface RecordSection {
  /** Stays the same while the bot is updated. */
  key: RecordKey;
  title: string;
  List: ComponentType<TabProps>;
}

/** Lists in the history of bots. `recordsOf` has their titles and components. */
export type RecordKey =
  | 'trades'
  /** Trades of an order or a recurring plan, which is filled in parts. */
  | 'parts'
  /** Profit of each day. */
  | 'days'
  /** Interest that a lending bot earns. */
  | 'receivedInterest'
  | 'rounds'
  /** Signals that the copied expert has sent. */
  | 'signals'
  | 'rebalances'
  /** Changes of a spot grid's position. */
  | 'spotPosition'
  /** Changed settings of a recurring plan. */
  | 'adjustments'
  /** Changes of the position of a futures grid or futures martingale. */
  | 'futuresPosition'
  | 'reinvestments'
  | 'funding'
  /** Funding fees and other income of an arbitrage. */
  | 'income'
  /** Interest that a bot pays for its loan. */
  | 'paidInterest'
  /** Margin that was added or withdrawn. */
  | 'margin'
  /** Investments that were added or withdrawn. */
  | 'investment'
  | 'withdrawnProfit'
  /** Changes by the leader of a copied bot. */
  | 'operations'
  /** Profit that a copy of signals has paid to its leader. */
  | 'sharedProfits';

/** Sections on the public page of a published bot, used by all bot types. */
export type SectionKey =
  | 'range'
  /** Only shown for lock-fund grids, whose coin balance is part of their result. */
  | 'lockFund'
  /** Current dual investments. */
  | 'dualRounds'
  /** Running strategies of a lead trader. */
  | 'strategies'
  /** Coins with their shares of the investment. */
  | 'shares'
  | 'signals'
  | 'income'
  /** Latest actions of the leader and of copiers, with comments. */
  | 'actions'
  | 'copiers'
  /** Changes by the leader, or rebalances of a basket bot. */
  | 'changes'
  /** The bot's parameters, as far as they are public. */
  | 'settings';

/** Contents of a bot type's page, in addition to the report. */
export interface BotDetail {
  /** Type of the chart: profit, or the rate of a lending bot. Undefined for none. */
  chart: 'profit' | 'rate' | undefined;
  /** The bot has a long and a short side, between which the user switches. */
  hasSides: boolean;
  /** Type of the open orders: both sides of a grid, or the steps of a round. */
  openOrders: 'grid' | 'round' | undefined;
  hasHoldings: boolean;
  /** Open position of a signal, derived from the latest round. The user can close it. */
  position:
    | ((bot: ExchangeOrder, latest: Round | undefined, price?: Numeric) => OpenPosition | undefined)
    | undefined;
  /** Rows of the tab "parameters". `symbol`: traded pair. `signals`: market signals that can start the rounds of a martingale. */
  parameters:
    | ((bot: ExchangeOrder, symbol: ExchangeSymbol, signals?: readonly MarketSignal[]) => ParameterRow[])
    | undefined;
  /** Replaces `parameters` on the public page, for types without that tab: their own page shows the same values as figures. */
  publicParameters: ((bot: ExchangeOrder) => ParameterRow[]) | undefined;
  /** Most important first. */
  records: (bot: ExchangeOrder) => readonly RecordKey[];
  /** Sections of the public page, most important first. */
  sections: readonly SectionKey[];
}
