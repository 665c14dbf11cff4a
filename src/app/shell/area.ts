import { defineArea } from '@/app/base/area/defineArea';
import { initThemeData } from '@/app/base/theme/themeSlice';

declare module '@/app/base/route/params' {
  interface RouteParams {
    webview: { url: string; title?: string };
  }
}

export const shellArea = defineArea({
  routes: {
    AppAbout: () => import('./about/AboutPage'),
    webview: () => import('./webview/WebPage'),
  },
  start: [initThemeData],
});
