import { lazyView } from '@/component/loading/lazyView';
import { LoadFailed } from '@/component/loading/LoadFailed';
import { SkeletonPage } from './SkeletonCards';

/** Dual investments have most to show of all pages of the tab: they come when they are chosen. */
export const DualPage = lazyView(
  async () => (await import('@/earn/screens/dual/orders/DaulOrderContainer')).DaulOrderContainer,
  { name: 'DualPage', fallback: <SkeletonPage />, Problem: LoadFailed },
).View;
