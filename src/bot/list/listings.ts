import type { MainRouterName } from '@/base/route/names';
import { byKind } from '@/bot/byKind';
import type { BotType } from '@/bot/kinds/kinds';

/** Where a kind of bot stands among the others: in lists, in groups, beside its leader and its followers. */
export interface Listing {
  /** The kind by whose name people know it, where they know several kinds under one. */
  family: BotType | undefined;
  page: MainRouterName;
  /** That page has an older address, which writes its parameters in another way. */
  isOlderPage: boolean;
  /** The stream doesn't tell all that it does: lists read it again and again. */
  isReadAgain: boolean;
  /** With which others it can be grouped. */
  joins: 'any' | 'inDollars' | 'none';
  /** When the public page of its leader can be opened; that of a `loan` is its own. */
  leader: 'running' | 'always' | 'loan';
  /** There, the user's own bot is named, too. */
  isNamedToLeader: boolean;
  /** Its card tells what its leader has changed. */
  hearsLeader: boolean;
  /** Its owner can let others follow it. */
  canLead: boolean;
  /**
   * What a copy of it goes by: all that a trader does, signals, or the settings that its leader has now. One that buys a
   * `product` takes as much as its seller still has.
   */
  copiedBy: 'trader' | 'signals' | 'product' | 'settings';
  /** By what the servers know a copy of a shared one. */
  sharedAs: 'copy_trade' | 'rebalance_copy_trade' | 'webshare';
  /** The kind under which others may still know it. */
  earlierKind: BotType | undefined;
  /** A gain of more than so many percent makes its user glad; nothing where nobody asks. */
  gladGain: number | undefined;
}

/** One that stands for itself. */
const single: Listing = {
  family: undefined,
  page: 'gridProDetail',
  isOlderPage: false,
  isReadAgain: false,
  joins: 'any',
  leader: 'running',
  isNamedToLeader: false,
  hearsLeader: false,
  canLead: false,
  copiedBy: 'settings',
  sharedAs: 'copy_trade',
  earlierKind: undefined,
  gladGain: undefined,
};

const spotGrid: Listing = { ...single, family: 'gridV3' };
const leadingGrid: Listing = { ...spotGrid, canLead: true, isNamedToLeader: true };
const portfolio: Listing = { ...single, canLead: true, gladGain: 5 };
const plan: Listing = { ...single, family: 'enhanced_aip' };
const stopLimit: Listing = { ...single, family: 'stopLimit' };
const arbitrage: Listing = { ...single, family: 'fsa', gladGain: 0 };

const listings: Record<BotType, Listing> = {
  gridV3: { ...spotGrid, gladGain: 5 },
  gridV4: leadingGrid,
  grid_v5: { ...leadingGrid, hearsLeader: true, earlierKind: 'gridV4' },
  grid: spotGrid,
  gridClassic: spotGrid,
  gridPro: spotGrid,
  gridShort: spotGrid,
  gridLoan: spotGrid,
  gridLeverage: spotGrid,
  gridLeverageShort: spotGrid,
  gridFuture: spotGrid,
  ig: spotGrid,
  future_grid_v4: {
    ...single,
    page: 'gridV4FuturesDetail',
    isNamedToLeader: true,
    hearsLeader: true,
    sharedAs: 'webshare',
  },
  future_hedge_grid: { ...single, sharedAs: 'webshare' },
  martingale: portfolio,
  futures_martingale: single,
  smart_rebalance: { ...portfolio, page: 'SmartRebalanceDetail', sharedAs: 'rebalance_copy_trade' },
  enhanced_aip: { ...plan, page: 'EnhancedAipOrderDetail', isOlderPage: true, joins: 'inDollars' },
  aip: plan,
  twap: single,
  fsa: arbitrage,
  cm_fsa: arbitrage,
  reverse_fsa: { ...arbitrage, gladGain: undefined },
  stopLimit,
  stop_limit_pro: stopLimit,
  trailingStop: single,
  trailingBuy: single,
  trailingSell: single,
  smartTrade: single,
  futures_smart_trade: single,
  futures_lite: single,
  order_group: { ...single, joins: 'none', isReadAgain: true },
  copy_bot: {
    ...single,
    family: 'copy_bot',
    joins: 'none',
    page: 'AutoCopyBotOrderDetail',
    isReadAgain: true,
    leader: 'always',
    copiedBy: 'trader',
    hearsLeader: true,
    canLead: true,
  },
  smart_copy: { ...single, family: 'copy_bot', isNamedToLeader: true, copiedBy: 'signals' },
  dual_auto: { ...single, page: 'DualCoinFMDetails', isOlderPage: true, isReadAgain: true },
  bitfinex_certificate: {
    ...single,
    page: 'BitfinexLendingOrderDetail',
    isOlderPage: true,
    leader: 'loan',
    copiedBy: 'product',
  },
};

export const listingOf = byKind(listings);

const isBotType = (type: string): type is BotType => listingOf(type) !== undefined;
/** The kinds of which something holds. */
export const listedWhere = (holds: (listing: Listing) => boolean): readonly BotType[] =>
  Object.keys(listings)
    .filter(isBotType)
    .filter((type) => holds(listings[type]));
