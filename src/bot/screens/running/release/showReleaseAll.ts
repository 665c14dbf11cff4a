import { openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Opens the list of all bots that have profit to pay out. */
export const showGridProfitReleaseAll = () => {
  const close = openSheet(
    lazySheet(() => import('./GridProfitReleaseAll'), { onDone: () => close() }),
    [610],
    { enableContentPanningGesture: false },
  );
};
