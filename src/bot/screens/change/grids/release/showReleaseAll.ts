import { openLazySheet } from '@/component/sheet/openLazySheet';

/** Opens the list of all bots that have profit to pay out. */
export const showGridProfitReleaseAll = () =>
  openLazySheet(() => import('./GridProfitReleaseAll'), {}, 610, { enableContentPanningGesture: false });
