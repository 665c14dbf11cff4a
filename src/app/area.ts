import { defineArea } from '@/base/area/defineArea';
import { refreshIpData } from '@/base/ip/refreshIpData';
import { initGoogleAnalytics } from '@/network/report/analytics';
import { Appsflyer } from '@/network/report/Appsflyer';
import { DataReportTool } from '@/network/report/DataReportTool';
import { initTradeConfigReducer } from '@/base/tradeConfig/tradeConfig';

/** The outside services learn which phone and build reports to them. */
const startReports = () => {
  const properties = DataReportTool.initUserProperties();
  initGoogleAnalytics(properties);
  return Appsflyer.initAppsflyer(properties);
};

export const shellArea = defineArea({
  routes: {
    DebugPage: () => import('./debug/DebugPage'),
    NetworkDetectionPage: () => import('./network/NetworkDetectionPage'),
    UserCenterPage: () => import('./userCenter/UserCenterPage'),
    webview: () => import('./webview/WebPage'),
  },
  addressParams: { webview: ['url', 'title'] },
  start: [initTradeConfigReducer],
  afterStart: [refreshIpData, startReports],
});
