import { defineArea } from '@/base/area/defineArea';

const routes = {
  FuturesTradePage: () => import('./screens/page/FuturesTradePage'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    futures: typeof routes;
  }
}

export const futuresArea = defineArea({ name: 'futures', routes, fromOutside: { FuturesTradePage: [] } });
