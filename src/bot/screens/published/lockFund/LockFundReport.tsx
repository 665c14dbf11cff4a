import { lazyView } from '@/component/loading/lazyView';
import { LoadFailed } from '@/component/loading/LoadFailed';
import { LoadingView } from '@/component/loading/LoadingView';

/** How a lock-fund grid is doing. Few bots are such grids: the others' pages don't bring these charts. */
export const LockFundReport = lazyView(async () => (await import('./LockFundCharts')).LockFundCharts, {
  name: 'LockFundReport',
  fallback: <LoadingView size={24} style={{ height: 240 }} />,
  Problem: LoadFailed,
}).View;
