import { defineArea } from '@/base/route/defineArea';
import { registerSheets } from './change/sheetTable';
import { detailAddresses, detailRoutes } from './detail/detailRoutes';

const loadSheets = () => import('./sheets');
const shareSettings = () => import('./screens/share/settings/GridOrderShareSettings');
const publishedPage = () => import('./screens/published/BotFeedDetail');

// Links contain the names of pages and parameters, so they can't be renamed.
const routes = {
  ...detailRoutes,
  CreateBotDetails: () => import('./screens/create/CreateBotDetails'),
  GridOrderStuckReportPage: () => import('./screens/detail/stuckOrder/GridOrderStuckReportPage'),
  CreateAutoCopyBotPage: () => import('./screens/create/lead/LeadBotPage'),
  // Futures grids that are paid for by a bonus.
  G4FBonusAiCreateOrder: () => import('./screens/create/readyMade/G4FBonusAiCreateOrder'),
  G4FBonusFollowOrder: () => import('./screens/create/readyMade/G4FBonusFollowOrder'),
  // Preset futures grid or hedge from a temporary offer.
  RiskLessActivityPage: () => import('./screens/create/readyMade/RiskLessActivityPage'),
  // The first name is used for ranked spot grids, the second for ranked futures grids.
  GridRatioRankGridV4Page: () => import('./screens/create/readyMade/RankedGridPage'),
  GridRatioRankCreatePage: () => import('./screens/create/readyMade/RankedGridPage'),
  GridV4FuturesBonusTaskPage: () => import('./screens/create/readyMade/G4BonusTaskWebView'),
  BotRankPage: () => import('./screens/published/rankings/BotRankPage'),
  BotFeedDetail: publishedPage,
  // Name used by links to grids with locked funds.
  EBBotFeedDetail: publishedPage,
  CopyBotPage: () => import('./screens/copy/CopyBotPage'),
  SharedBot: () => import('./screens/share/SharedBot'),
  // The first name is used for bots, the second for one-click positions.
  GridOrderShareSettings: shareSettings,
  SFOrderShareSettings: shareSettings,
  GridFuturesLockedOrderShareHistory: () =>
    import('./screens/share/settings/GridFuturesLockedOrderShareHistory'),
  ShareToHomeFind: () => import('./screens/share/settings/ShareToHomeFind'),
  PublishedRecordsPage: () => import('./screens/published/sections/PublishedRecordsPage'),
  // Futures-spot arbitrage ("FSA"): closed bots, and a plan that protects running ones.
  FSAHistoryOrderPage: () => import('./screens/arbitrage/FSAHistoryOrderPage'),
  FSARiskPlan: () => import('./screens/arbitrage/FSARiskPlan'),
  BotGroupPage: () => import('./screens/list/BotGroupPage'),
  BotOrderNote: () => import('./screens/change/describe/BotOrderNote'),
  GridPositionChangeRecordPage: () => import('./screens/detail/records/GridPositionRecordPage'),
  GridFuturesFundRecordPage: () => import('./screens/detail/records/funds/GridFuturesFundRecordPage'),
};

/** `hmOrderId` and `hmOrderType` identify the published bot. The others say what to show first, and where the user comes from. */
const publishedBotParams = [
  'hmOrderId',
  'hmOrderType',
  'feedId',
  'messageId',
  'from',
  'defaultIndex',
  'followOrderId',
  'subOrderId',
];

declare module '@/base/route/params' {
  interface AreaRoutes {
    bot: typeof routes;
  }
}

export const botArea = defineArea({
  name: 'bot',
  routes,
  // Tab of the bottom bar with the bots that users can create. The tab for manual orders is `TRADE_MANUAL`.
  tabs: { TRADE: () => import('./screens/catalogue/TradeBotPage') },
  // Pages that links can open, with the parameters that they can set.
  deepLinks: {
    TRADE: ['tab'],
    CreateBotDetails: ['botType', 'shareId', 'pair'],
    FSAHistoryOrderPage: [],
    FSARiskPlan: [],
    BotGroupPage: ['groupId'],
    GridOrderStuckReportPage: ['orderId'],
    GridPositionChangeRecordPage: ['orderId', 'orderType'],
    CreateAutoCopyBotPage: [],
    G4FBonusAiCreateOrder: [],
    G4FBonusFollowOrder: ['hmOrderId', 'hmOrderType'],
    RiskLessActivityPage: ['channel', 'copy_type'],
    GridRatioRankGridV4Page: ['hmOrderId', 'hmOrderType'],
    GridRatioRankCreatePage: ['hmOrderId', 'hmOrderType'],
    GridV4FuturesBonusTaskPage: ['url'],
    BotRankPage: [],
    BotFeedDetail: publishedBotParams,
    EBBotFeedDetail: publishedBotParams,
    CopyBotPage: ['hmOrderId', 'hmOrderType'],
    SharedBot: ['shareId'],
    GridOrderShareSettings: ['orderId', 'orderType', 'copyType'],
    SFOrderShareSettings: ['orderId', 'orderType', 'copyType'],
    GridFuturesLockedOrderShareHistory: ['orderId', 'orderType'],
    ShareToHomeFind: ['orderId', 'orderType'],
    PublishedRecordsPage: ['hmOrderId', 'hmOrderType', 'list'],
    ...detailAddresses,
  },
  start: [() => registerSheets(loadSheets)],
  // Preloaded, so that the first sheet opens without delay.
  afterStart: [loadSheets],
});
