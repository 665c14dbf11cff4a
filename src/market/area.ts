import { defineArea } from '@/base/route/defineArea';

const routes = {
  symbolPicker: () => import('./screens/picker/pages/PairPickerPage'),
  HomeSearchPage: () => import('./screens/search/HomeSearchPage'),
  // Unlike symbolPicker, it has a menu that the server defines.
  DynamicSymbolPicker: () => import('./screens/picker/dynamic/DynamicSymbolPickerPage'),
  OnChainSymbolPicker: () => import('./screens/picker/pages/OnChainSymbolPickerPage'),
  CoinMarginSymbolPicker: () => import('./screens/picker/pages/CoinMarginSymbolPicker'),
  CoinMarket: () => import('./screens/coin/CoinMarketPage'),
  CoinRankPage: () => import('./screens/ranking/CoinRankPage'),
  NewCoinList: () => import('./screens/listing/new/NewCoinListPage'),
  ReminderAllListPage: () => import('./screens/reminders/ReminderAllListPage'),
  ReminderCreatePage: () => import('./screens/reminders/ReminderCreatePage'),
  ReminderSettingPage: () => import('./screens/reminders/ReminderSettingPage'),
  CoinMarketPushPage: () => import('./screens/coin/push/CoinMarketPushPage'),
  // Shows the price of one coin in another, even if the exchange has no such pair.
  CombinedMarket: () => import('./screens/coin/combined/CombinedMarketPage'),
  // Lists the user's charts of such prices.
  ToolsPage: () => import('./screens/coin/combined/ToolsPage'),
  // Selects the intervals shown above candle charts.
  DefaultAreaSetting: () => import('./screens/chartSettings/intervals/DefaultAreaSettingPageScreen'),
  EditFavSymbolsRankPage: () => import('./screens/favourites/edit/EditFavSymbolsRankPage'),
  SnarlowMainPage: () => import('./screens/meme/SnarlowMainPage'),
  MemeHistoryPage: () => import('./screens/meme/MemeHistoryPage'),
  FundingRatePage: () => import('./screens/fundingRate/FundingRatePage'),
  // Funding rates for arbitrage: of USDT-margined perpetuals, and of coin-margined ones.
  MarketFutureSpotPage: () => import('./screens/arbitrage/MarketFutureSpotPage'),
  CMFeeRatePage: () => import('./screens/arbitrage/CMFeeRatePage'),
  MarketLandscapePage: () => import('./screens/coin/landscape/MarketLandscapePage'),
  IndicatorSettingPage: () => import('./screens/chartSettings/indicator/IndicatorSettingDetail'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    market: typeof routes;
  }
}

export const marketArea = defineArea({
  name: 'market',
  routes,
  tabs: { MARKET: () => import('./screens/tab/DynamicTabPage') },
  // Pages that links can open, with the parameters that they may set.
  deepLinks: {
    MARKET: ['tab'],
    CoinRankPage: [],
    NewCoinList: [],
    HomeSearchPage: [],
    ReminderSettingPage: [],
    DynamicSymbolPicker: ['menuType', 'secondMenuId'],
    symbolPicker: ['pickFutures', 'tab'],
    EditFavSymbolsRankPage: ['sortMethod', 'sortKey'],
    CoinMarket: ['pair'],
    FundingRatePage: ['pair'],
    MarketFutureSpotPage: [],
    CMFeeRatePage: [],
    MarketLandscapePage: ['pair'],
    ReminderAllListPage: ['pair'],
    ReminderCreatePage: ['pair'],
    CoinMarketPushPage: ['base', 'quote', 'notificationType'],
    CombinedMarket: ['pair'],
    ToolsPage: [],
    DefaultAreaSetting: ['interval'],
    IndicatorSettingPage: ['indicator'],
    SnarlowMainPage: ['screen', 'symbol'],
    MemeHistoryPage: [],
  },
  // Parameters that only notifications may set.
  fromPushes: { CoinMarketPushPage: ['mergeTime', 'multiplier', 'type'] },
  afterStart: [async () => (await import('./startMarket')).startMarket()],
});
