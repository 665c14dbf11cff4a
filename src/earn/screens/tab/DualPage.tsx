import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { SkeletonPage } from './SkeletonCards';

/** Loaded when it is opened, as it is the largest page of the tab. */
export const DualPage = lazyView(
  async () => (await import('@/earn/screens/dual/orders/DaulOrderContainer')).DaulOrderContainer,
  { name: 'DualPage', fallback: <SkeletonPage />, Problem: LoadErrorButton },
).View;
