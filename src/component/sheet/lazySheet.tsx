import { type ComponentType, lazy, type ReactElement, Suspense } from 'react';
import { loadAllTexts } from '@/base/texts/loadAllTexts';
import { PageLoading } from '../view/PageLoading';

/** A sheet's content that is loaded when the sheet is opened: `sheet.push({ content: lazySheet(() => import('./X'), props), … })`. */
export const lazySheet = <Props extends object>(
  load: () => Promise<{ default: ComponentType<Props> }>,
  props: Props,
): ReactElement => {
  const Content = lazy(() => Promise.all([load(), loadAllTexts()]).then(([sheet]) => sheet));
  return (
    <Suspense fallback={<PageLoading />}>
      <Content {...props} />
    </Suspense>
  );
};
