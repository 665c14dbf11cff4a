import { defineArea } from '@/base/route/defineArea';

const routes = {
  // All prediction markets, despite the name.
  FeedUsElectionPage: () => import('./screens/prediction/FeedUsElectionPage'),
  ShortcutsPage: () => import('./screens/shortcuts/ShortcutsPage'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    home: typeof routes;
  }
}

export const homeArea = defineArea({
  name: 'home',
  routes,
  // The home tab has this name in all editions of the app.
  tabs: { VELKOR: () => import('./screens/home/HomePage') },
  // Pages that links can open, with the parameters that these may set.
  deepLinks: {
    VELKOR: ['bonus_id', 'bonus_task_id'],
    FeedUsElectionPage: ['orders'],
    ShortcutsPage: [],
  },
});
