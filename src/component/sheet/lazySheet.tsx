import type { ComponentType, ReactElement } from 'react';
import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/loading/lazyView';
import { LoadingView } from '@/component/loading/LoadingView';
import { SheetFrame } from './SheetFrame';
import { SheetLoadError } from './SheetLoadError';

const fallback = (
  <SheetFrame>
    <LoadingView size={32} style={{ paddingVertical: 48 }} />
  </SheetFrame>
);

/**
 * Content of a sheet whose code is loaded when it opens: `sheet.push({ content: lazySheet(() => import('./X'), props), … })`.
 * Don't call it while rendering: each call creates a new component, which would lose its state.
 */
export const lazySheet = <Props extends object>(
  load: () => Promise<{ default: ComponentType<Props> }>,
  props: Props,
): ReactElement => {
  const { View } = lazyView(
    async () => {
      const [sheet] = await Promise.all([load(), loadTexts()]);
      return sheet.default;
    },
    { name: 'sheet', fallback, Problem: SheetLoadError },
  );
  return <View {...props} />;
};
