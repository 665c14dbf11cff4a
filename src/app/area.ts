import { defineArea } from '@/base/route/defineArea';
import { AppStore } from '@/base/store/store';
import { initTradeConfigReducer } from '@/base/trade/tradeConfig';
import { initGoogleAnalytics } from '@/network/report/analytics';
import { Appsflyer } from '@/network/report/Appsflyer';
import { userChange$ } from '@/network/user/userChange';
import { readSimCard } from '@/platform/device/simCard';
import { whenIdle } from '@/platform/page/idleCallback';
import { clearWebCookies } from '@/platform/store/webCookies';

/** Initialises analytics with data about the device and build. */
const startReports = async () => {
  // The SIM card's codes are stored in `Constants`, from where `initUserProperties` reads them.
  const [{ DataReportTool }] = await Promise.all([import('@/base/report/DataReportTool'), readSimCard()]);
  const properties = DataReportTool.initUserProperties();
  initGoogleAnalytics(properties);
  await Appsflyer.initAppsflyer(properties);
};

const routes = {
  DebugPage: () => import('./debug/DebugPage'),
  NetworkDetectionPage: () => import('./network/NetworkDetectionPage'),
  UserCenterPage: () => import('./userCenter/UserCenterPage'),
  webview: () => import('./webview/WebPage'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    app: typeof routes;
  }
}

const startCurrency = async () => {
  const [{ ExchangeRate, startExchangeRate }, { initMarketPriceType }, { accountInfo }] = await Promise.all([
    import('@/base/currency/exchangeRate'),
    import('@/base/currency/marketPriceType'),
    import('@/account/state/accountInfo'),
  ]);
  const updateCurrency = () => ExchangeRate.choose(accountInfo.read().syncCurrency);
  updateCurrency();
  AppStore.subscribe(updateCurrency);
  startExchangeRate();
  initMarketPriceType();
};

/** Requests the user's location, on which the available services depend. */
const refreshPlace = async () => (await import('@/base/ip/refreshIpData')).refreshIpData();
/** Loads the code of sheets after the first page has rendered. Even on phones, where it is stored locally, parsing takes time. */
const preloadSheets = async () => {
  const { preloadSheets: preload } = await import('@/component/sheet/SheetHost');
  await whenIdle();
  await preload();
};
/** Delays a task until the first page has loaded its content. */
const whenPageLoaded = (start: () => Promise<unknown>) => () => whenIdle().then(start);
const backgroundTasks = [
  async () => (await import('./afterStart/resumeFollowUps')).resumeFollowUps(),
  async () => (await import('./afterStart/startBackgroundTasks')).startBackgroundTasks(),
  async () => (await import('./afterStart/keepAccountStream')).keepAccountStream(),
  async () => (await import('./afterStart/reportBalance')).reportBalance(),
].map(whenPageLoaded);

/**
 * The app consists of areas, such as `wallet` or `futures`, each of which registers its pages like this. This one has the pages
 * that belong to no other area, the tab for trading, and the tasks that run when the app starts.
 */
export const shellArea = defineArea({
  name: 'app',
  routes,
  tabs: { TRADE_MANUAL: () => import('./tradeTab/TradeTab') },
  // Spot trading, futures trading, and conversions of coins.
  innerPages: { TRADE_MANUAL: ['manual', 'futures_perp', 'swap'] },
  // Pages that links can open, with the parameters that these may set.
  deepLinks: {
    NetworkDetectionPage: [],
    TRADE_MANUAL: ['screen'],
    UserCenterPage: [],
    webview: ['url'],
  },
  // Runs before the first page is shown. Clearing the cookies signs the previous user out of web pages within the app.
  start: [() => userChange$.subscribe(clearWebCookies)],
  // Runs once the first page is visible.
  afterStart: [
    initTradeConfigReducer,
    startCurrency,
    refreshPlace,
    startReports,
    preloadSheets,
    ...backgroundTasks,
  ],
});
