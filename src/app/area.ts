import { defineArea } from '@/base/route/defineArea';
import { AppStore } from '@/base/store/store';
import { initTradeConfigReducer } from '@/base/trade/tradeConfig';
import { initGoogleAnalytics } from '@/network/report/analytics';
import { Appsflyer } from '@/network/report/Appsflyer';
import { userChange$ } from '@/network/user/userChange';
import { readSimCard } from '@/platform/device/simCard';
import { whenIdle } from '@/platform/page/idleCallback';
import { clearWebCookies } from '@/platform/store/webCookies';

/** The outside services learn which phone and build reports to them. */
const startReports = async () => {
  const [{ DataReportTool }] = await Promise.all([import('@/network/report/DataReportTool'), readSimCard()]);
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
  const followChoice = () => ExchangeRate.choose(accountInfo.read().syncCurrency);
  followChoice();
  AppStore.subscribe(followChoice);
  startExchangeRate();
  initMarketPriceType();
};

const refreshPlace = async () => (await import('@/base/ip/refreshIpData')).refreshIpData();
/** Phones have the code, but it takes long to read: the first page comes first. */
const preloadSheets = async () => {
  const { preloadSheets: preload } = await import('@/component/sheet/SheetHost');
  await whenIdle();
  await preload();
};
/** What nobody waits for begins once the first page has its content. */
const quietly = (start: () => Promise<unknown>) => () => whenIdle().then(start);
const quietWork = [
  async () => (await import('./afterStart/resumeFollowUps')).resumeFollowUps(),
  async () => (await import('./afterStart/startQuietWork')).startQuietWork(),
  async () => (await import('./afterStart/keepAccountStream')).keepAccountStream(),
  async () => (await import('./afterStart/reportBalance')).reportBalance(),
].map(quietly);

export const shellArea = defineArea({
  name: 'app',
  routes,
  tabs: { TRADE_MANUAL: () => import('./tradeTab/TradeTab') },
  innerPages: { TRADE_MANUAL: ['manual', 'futures_perp', 'swap'] },
  deepLinks: {
    NetworkDetectionPage: [],
    TRADE_MANUAL: ['screen'],
    UserCenterPage: [],
    webview: ['url'],
  },
  start: [initTradeConfigReducer, () => userChange$.subscribe(clearWebCookies)],
  afterStart: [startCurrency, refreshPlace, startReports, preloadSheets, ...quietWork],
});
