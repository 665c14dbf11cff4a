import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { SkeletonPage } from './SkeletonCards';

/** Payment cards belong to another area, so the code is loaded when the page is opened. */
export const CardPage = lazyView(
  async () => {
    const [{ CardTab }] = await Promise.all([import('@/card/screens/tab/CardTab'), loadTexts('card')]);
    return CardTab;
  },
  { name: 'CardPage', fallback: <SkeletonPage />, Problem: LoadErrorButton },
).View;
