import { defineArea } from '@/base/area/defineArea';
import { initFeedNoticeLang } from './posts/feedNoticeLang';

const routes = {};

declare module '@/base/route/params' {
  interface AreaRoutes {
    community: typeof routes;
  }
}

export const communityArea = defineArea({
  name: 'community',
  routes,
  fromOutside: {},
  start: [initFeedNoticeLang],
});
