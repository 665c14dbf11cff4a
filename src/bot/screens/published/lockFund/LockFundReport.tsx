import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { LoadingView } from '@/component/loading/LoadingView';

/**
 * Charts of a lock-fund grid (a long-term grid whose coin balance is part of its result): profit, latest trades and balances.
 * Loaded on demand, as only few bots are of this kind.
 */
export const LockFundReport = lazyView(async () => (await import('./LockFundCharts')).LockFundCharts, {
  name: 'LockFundReport',
  fallback: <LoadingView size={24} style={{ height: 240 }} />,
  Problem: LoadErrorButton,
}).View;
