/*
 * Defines the routes of this area and its start function. Each page has its own dynamic import,
 * which runs when its route's function is called.
 */
import { defineArea } from '@/app/base/area/defineArea';
import { initTradeConfigReducer } from '@/app/base/tradeConfig/tradeConfig';

export const shellArea = defineArea({
  routes: {
    DebugPage: () => import('./debug/DebugPage'),
    NetworkDetectionPage: () => import('./network/NetworkDetectionPage'),
    webview: () => import('./webview/WebPage'),
  },
  start: [initTradeConfigReducer],
});
