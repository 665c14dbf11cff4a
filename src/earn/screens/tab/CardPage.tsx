import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/loading/lazyView';
import { LoadFailed } from '@/component/loading/LoadFailed';
import { SkeletonPage } from './SkeletonCards';

/** Payment cards belong to an area of their own, which comes when it is chosen. */
export const CardPage = lazyView(
  async () => {
    const [{ CardTab }] = await Promise.all([import('@/card/screens/tab/CardTab'), loadTexts('card')]);
    return CardTab;
  },
  { name: 'CardPage', fallback: <SkeletonPage />, Problem: LoadFailed },
).View;
