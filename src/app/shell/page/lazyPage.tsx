import { type ComponentType, lazy, Suspense, useState } from 'react';
import type { PageLoader } from '@/app/base/area/defineArea';
import { PageLoading } from '@/component/view/PageLoading';
import { PageBoundary } from './PageBoundary';

export interface LazyPage {
  Page: ComponentType;
  /** Brings the page's code ahead of time, so that it is drawn at once. */
  preload: () => Promise<unknown>;
}

/** A page that is loaded when it is first opened, and that fails alone. */
export const lazyPage = (load: PageLoader): LazyPage => {
  let loaded: ComponentType | undefined;
  const preload = async () => {
    const page = await load();
    loaded = page.default;
    return page;
  };
  const current = () => ({ Content: loaded ?? lazy(preload) });

  const Page = () => {
    const [{ Content }, setContent] = useState(current);
    return (
      <PageBoundary onRetry={() => setContent(current())}>
        <Suspense fallback={<PageLoading />}>
          <Content />
        </Suspense>
      </PageBoundary>
    );
  };
  return { Page, preload };
};
