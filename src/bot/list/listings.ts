import type { MainRouterName } from '@/base/route/names';
import { byBotType } from '@/bot/byBotType';
import { type BotType, isBotType } from '@/bot/kinds/kinds';

// Users can copy bots of other users. The owner of the copied bot is the leader. Most copied bots were published, which gives them a
// public page. Futures grids can't be published: their owners share a link instead.

/** How a bot type appears in lists and groups, and how it can be copied. */
export interface Listing {
  /** Related types are listed together, under the name of this one. Undefined for types that are listed alone. */
  family: BotType | undefined;
  /** Page of the user's own bot. Despite its name, `gridProDetail` shows most types. */
  page: MainRouterName;
  /** The page expects `hm_order_id` and `hm_order_type` instead of `orderId` and `orderType`. */
  isOlderPage: boolean;
  /** Push messages are incomplete, so lists reload the bot regularly. */
  needsPolling: boolean;
  /** Groups (`order_group`) that it can join. `inDollars`: any, if its quote coin is USDT. */
  joins: 'any' | 'inDollars' | 'none';
  /** Users can publish bots of this type, so that other users can copy them. */
  isPublishable: boolean;
  /**
   * Public page to which the page of the user's bot links:
   *
   * - `ofLeader`: that of the copied bot, while the copy runs
   * - `ofLeaderWithCopy`: the same page, which also gets the id of the copy
   * - `ofLeaderForever`: the same page, also after the copy has ended
   * - `ofLeaderOrOwn`: the same page, or the bot's own one if it is no copy. Lending bots have one without being published
   */
  publicPage: 'ofLeader' | 'ofLeaderWithCopy' | 'ofLeaderForever' | 'ofLeaderOrOwn';
  /** The card of a copy shows changes by the leader, such as a new price range. */
  showsLeaderChanges: boolean;
  /**
   * What a copy of this type follows:
   *
   * - `trader`: all bots of a trader
   * - `signals`: an expert's signals to open and close positions
   * - `settings`: nothing after its start, for which it takes over the settings of the copied bot
   * - `product`: nothing, as it buys the same earn product, of which only a limited amount is available
   */
  copySource: 'trader' | 'signals' | 'product' | 'settings';
  /** Copy type of a bot that was created from a shared link. */
  sharedAs: 'copy_trade' | 'rebalance_copy_trade' | 'webshare';
  /** Previous type, under which other services may still know it. */
  earlierType: BotType | undefined;
  /** Profit in percent above which the user is asked to rate the app. Undefined: never. */
  ratingMinProfit: number | undefined;
}

/** Defaults for most types. */
const defaultListing: Listing = {
  family: undefined,
  page: 'gridProDetail',
  isOlderPage: false,
  needsPolling: false,
  joins: 'any',
  isPublishable: false,
  publicPage: 'ofLeader',
  showsLeaderChanges: false,
  copySource: 'settings',
  sharedAs: 'copy_trade',
  earlierType: undefined,
  ratingMinProfit: undefined,
};

const spotGrid: Listing = { ...defaultListing, family: 'gridV3' };
const publishableGrid: Listing = { ...spotGrid, isPublishable: true, publicPage: 'ofLeaderWithCopy' };
const portfolio: Listing = { ...defaultListing, isPublishable: true, ratingMinProfit: 5 };
const plan: Listing = { ...defaultListing, family: 'enhanced_aip' };
const stopLimit: Listing = { ...defaultListing, family: 'stopLimit' };
const arbitrage: Listing = { ...defaultListing, family: 'fsa', ratingMinProfit: 0 };

/** `kinds.ts` shows what each type stands for. */
const listings: Record<BotType, Listing> = {
  gridV3: { ...spotGrid, ratingMinProfit: 5 },
  gridV4: publishableGrid,
  grid_v5: { ...publishableGrid, showsLeaderChanges: true, earlierType: 'gridV4' },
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
    ...defaultListing,
    page: 'gridV4FuturesDetail',
    publicPage: 'ofLeaderWithCopy',
    showsLeaderChanges: true,
    sharedAs: 'webshare',
  },
  future_hedge_grid: { ...defaultListing, sharedAs: 'webshare' },
  martingale: portfolio,
  futures_martingale: defaultListing,
  smart_rebalance: { ...portfolio, page: 'SmartRebalanceDetail', sharedAs: 'rebalance_copy_trade' },
  enhanced_aip: { ...plan, page: 'EnhancedAipOrderDetail', isOlderPage: true, joins: 'inDollars' },
  aip: plan,
  twap: defaultListing,
  fsa: arbitrage,
  cm_fsa: arbitrage,
  reverse_fsa: { ...arbitrage, ratingMinProfit: undefined },
  stopLimit,
  stop_limit_pro: stopLimit,
  trailingStop: defaultListing,
  trailingBuy: defaultListing,
  trailingSell: defaultListing,
  smartTrade: defaultListing,
  futures_smart_trade: defaultListing,
  futures_lite: defaultListing,
  order_group: { ...defaultListing, joins: 'none', needsPolling: true },
  copy_bot: {
    ...defaultListing,
    family: 'copy_bot',
    joins: 'none',
    page: 'AutoCopyBotOrderDetail',
    needsPolling: true,
    isPublishable: true,
    publicPage: 'ofLeaderForever',
    showsLeaderChanges: true,
    copySource: 'trader',
  },
  smart_copy: {
    ...defaultListing,
    family: 'copy_bot',
    publicPage: 'ofLeaderWithCopy',
    copySource: 'signals',
  },
  dual_auto: { ...defaultListing, page: 'DualCoinFMDetails', isOlderPage: true, needsPolling: true },
  bitfinex_certificate: {
    ...defaultListing,
    page: 'BitfinexLendingOrderDetail',
    isOlderPage: true,
    publicPage: 'ofLeaderOrOwn',
    copySource: 'product',
  },
};

export const listingOf = byBotType(listings);

/** Types that fulfil a condition. */
export const listedWhere = (matches: (listing: Listing) => boolean): readonly BotType[] =>
  Object.keys(listings)
    .filter(isBotType)
    .filter((type) => matches(listings[type]));
