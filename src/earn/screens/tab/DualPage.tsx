import { lazyView } from '@/component/view/lazyView';
import { LoadFailed } from '@/component/view/LoadFailed';
import { PageLoading } from '@/component/view/PageLoading';

/** Dual investments have most to show of all pages of the tab: they come when they are chosen. */
export const DualPage = lazyView(
  async () => (await import('@/earn/screens/dual/orders/DaulOrderContainer')).DaulOrderContainer,
  { name: 'DualPage', fallback: <PageLoading />, Problem: LoadFailed },
).View;
