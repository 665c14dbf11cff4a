import { defineArea } from '@/app/base/area/defineArea';
import { initThemeData } from '@/app/base/theme/themeSlice';

export const shellArea = defineArea({
  routes: {
    AppAbout: () => import('./about/AboutPage'),
    DebugPage: () => import('./debug/DebugPage'),
    NetworkDetectionPage: () => import('./network/NetworkDetectionPage'),
    webview: () => import('./webview/WebPage'),
  },
  start: [initThemeData],
});
