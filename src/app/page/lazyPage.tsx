import { type ComponentType, createElement, type ReactNode, useDeferredValue, useEffect } from 'react';
import type { PageLoader } from '@/base/route/defineArea';
import { loadTexts, type TextArea } from '@/base/texts/loadTexts';
import { PageSkeleton } from '@/component/list/PageSkeleton';
import { lazyView } from '@/component/loading/lazyView';
import { AboveKeyboard } from '@/component/page/AboveKeyboard';
import { PageProblem } from './PageProblem';

export interface LazyPage {
  Page: ComponentType;
  /** Loads the page's code in advance. */
  preload: () => Promise<unknown>;
}

/** No page has been open since the app was started. */
let isFirstPage = true;

/**
 * Whether to render the page instead of its skeleton. The skeleton comes first, as an immediate response to the user's tap, and
 * React then renders the page with low priority. Only the first page since the start, which no tap has opened, renders at once.
 */
const useIsPageVisible = () => {
  useEffect(() => {
    isFirstPage = false;
  }, []);
  const isVisibleInFirstFrame = isFirstPage;
  return useDeferredValue(true, isVisibleInFirstFrame);
};

/** Loads a page and its area's texts when it is first opened. Errors stay within the page. */
export const lazyPage = (
  load: PageLoader,
  area?: TextArea,
  /** Shown until the page is rendered. */
  fallback: ReactNode = <PageSkeleton />,
): LazyPage => {
  let isLoaded = false;
  const { View, preload } = lazyView<object>(
    async () => {
      const [page] = await Promise.all([load(), area && loadTexts(area)]);
      isLoaded = true;
      return page.default;
    },
    {
      name: 'page',
      fallback,
      // With its code loaded, the page has failed to render. That isn't retried automatically.
      Problem: ({ onRetry }) => <PageProblem onRetry={onRetry} fetchCode={isLoaded ? undefined : preload} />,
    },
  );
  const Page = () => <AboveKeyboard>{useIsPageVisible() ? createElement(View) : fallback}</AboveKeyboard>;
  return { Page, preload };
};
