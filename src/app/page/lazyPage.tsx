import { type ComponentType, createElement, type ReactNode } from 'react';
import type { PageLoader } from '@/base/area/defineArea';
import { loadTexts, type TextArea } from '@/base/texts/loadTexts';
import { AboveKeyboard } from '@/component/view/AboveKeyboard';
import { lazyView } from '@/component/view/lazyView';
import { PageLoading } from '@/component/view/PageLoading';
import { PageProblem } from './PageProblem';

export interface LazyPage {
  Page: ComponentType;
  /** Brings the page's code ahead of time, so that it is drawn at once. */
  preload: () => Promise<unknown>;
}

/** A page that is loaded with its area's texts when it is first opened, and that fails alone. */
export const lazyPage = (
  load: PageLoader,
  area?: TextArea,
  /** Stands there while the page's code is on its way. */
  fallback: ReactNode = <PageLoading />,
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
  const Page = () => <AboveKeyboard>{createElement(View)}</AboveKeyboard>;
  return { Page, preload };
};
