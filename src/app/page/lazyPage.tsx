import { type ComponentType, createElement, type ReactNode, useDeferredValue, useEffect } from 'react';
import type { PageLoader } from '@/base/route/defineArea';
import { loadTexts, type TextArea } from '@/base/texts/loadTexts';
import { PageSkeleton } from '@/component/list/PageSkeleton';
import { lazyView } from '@/component/loading/lazyView';
import { AboveKeyboard } from '@/component/page/AboveKeyboard';
import { PageProblem } from './PageProblem';

export interface LazyPage {
  Page: ComponentType;
  /** Brings the page's code ahead of time, so that it is drawn at once. */
  preload: () => Promise<unknown>;
}

/**
 * Whether any page was open before. The first one of a run isn't opened by a tap that wants a quick answer: it is drawn whole.
 */
let isAnyOpen = false;

/** False for the first frame of a page, which shows a ghost. The whole page is drawn after that, and yields to the finger. */
const useIsAnswered = () => {
  useEffect(() => {
    isAnyOpen = true;
  }, []);
  return useDeferredValue(true, !isAnyOpen);
};

/** A page that is loaded with its area's texts when it is first opened, and that fails alone. */
export const lazyPage = (
  load: PageLoader,
  area?: TextArea,
  /** Stands there from the tap on, until the page is drawn. */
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
      Problem: ({ onRetry }) => <PageProblem onRetry={onRetry} fetchCode={isLoaded ? undefined : preload} />,
    },
  );
  const Page = () => <AboveKeyboard>{useIsAnswered() ? createElement(View) : fallback}</AboveKeyboard>;
  return { Page, preload };
};
