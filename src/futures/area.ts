import { filter, firstValueFrom } from 'rxjs';
import { defineArea } from '@/base/area/defineArea';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** Guests never need it, nor its code. */
const startHiddenDemoMode = async () => {
  await firstValueFrom(getTradeDependencyInstance().registerUserId().pipe(filter(Boolean)));
  const { followHiddenDemoMode } = await import('./account/followHiddenDemoMode');
  followHiddenDemoMode();
};

const routes = {
  CreateUnifiedPage: () => import('./screens/opening/CreateUnifiedPage'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    futures: typeof routes;
  }
}

/** The pages for orders stand in the tab for trading by hand. */
export const futuresArea = defineArea({ name: 'futures', routes, afterStart: [startHiddenDemoMode] });
