import { type ComponentType, lazy, Suspense, useState } from 'react';
import type { PageLoader } from '@/base/area/defineArea';
import { loadAllTexts } from '@/base/texts/loadAllTexts';
import { PageLoading } from '@/component/view/PageLoading';
import { Boundary } from '@/component/view/Boundary';
import { PageProblem } from './PageProblem';

export interface LazyPage {
  Page: ComponentType;
  /** Brings the page's code ahead of time, so that it is drawn at once. */
  preload: () => Promise<unknown>;
}

/** A page that is loaded when it is first opened, and that fails alone. */
export const lazyPage = (load: PageLoader, isFirst = false): LazyPage => {
  let loaded: ComponentType | undefined;
  const preload = async () => {
    const [page] = await Promise.all([load(), isFirst || loadAllTexts()]);
    loaded = page.default;
    return page;
  };
  const current = () => ({ Content: loaded ?? lazy(preload) });

  const Page = () => {
    const [{ Content }, setContent] = useState(current);
    return (
      <Boundary name="page" Problem={PageProblem} onRetry={() => setContent(current())}>
        <Suspense fallback={<PageLoading />}>
          <Content />
        </Suspense>
      </Boundary>
    );
  };
  return { Page, preload };
};
