/*
 * Hands the community screens to the router as a table of lazily loaded pages, which feeds both
 * the area definition and the route types, so that both follow when a page is added.
 */
import { defineArea } from '@/base/route/defineArea';
import { initFeedNoticeLang } from './posts/feedNoticeLang';

/**
 * Each page is a function around `import()`, so its module loads when the function is called, not
 * with this table.
 */
const routes = {
  KolPage: () => import('./screens/expert/KolPage'),
  EditProfilePage: () => import('./screens/expert/EditProfilePage'),
  StrategyAbout: () => import('./screens/strategies/StrategyAbout'),
  CopyTradeStrategyDetail: () => import('./screens/strategies/StrategyDetail'),
  StrategyChooseCoin: () => import('./screens/strategies/StrategyChooseCoin'),
  PostsPage: () => import('./screens/post/PostsPage'),
  IdeaDetailPage: () => import('./screens/post/IdeaDetailPage'),
  NotificationCenterPage: () => import('./screens/messages/NotificationCenterPage'),
  NotificationCenterDetailListPage: () => import('./screens/messages/NotificationCenterDetailListPage'),
  NotificationCenterSettingPage: () => import('./screens/messages/settings/NotificationCenterSettingPage'),
  ContentPostPage: () => import('./screens/editor/ContentPostPage'),
};

/**
 * Declaration merging adds the type of `routes` to the shared interface, with no effect at run
 * time.
 */
declare module '@/base/route/params' {
  interface AreaRoutes {
    community: typeof routes;
  }
}

/**
 * An empty list lets links open the page without setting any parameter.
 */
export const communityArea = defineArea({
  name: 'community',
  routes,
  // Pages that links can open, with the parameters that they may set.
  deepLinks: {
    KolPage: ['kolUserId'],
    StrategyAbout: [],
    CopyTradeStrategyDetail: ['strategyId', 'screen'],
    StrategyChooseCoin: ['strategyId'],
    PostsPage: [],
    IdeaDetailPage: ['type', 'contentId'],
    NotificationCenterPage: [],
    NotificationCenterDetailListPage: ['group'],
    NotificationCenterSettingPage: [],
  },
  start: [initFeedNoticeLang],
});
