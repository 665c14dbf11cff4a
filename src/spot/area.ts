/*
 * Registers the spot area with one page, loaded on first use, and types its routes.
 */
import { defineArea } from '@/base/area/defineArea';

const routes = {
  SpotTradePage: () => import('./screens/page/SpotTradePage'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    spot: typeof routes;
  }
}

export const spotArea = defineArea({ name: 'spot', routes, fromOutside: { SpotTradePage: [] } });
