import { createElement } from 'react';
import { loadTexts } from '@/base/texts/loadTexts';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { PosterData } from './poster';

/** Opens the sheet that shares a picture. `data` can be loaded while the sheet opens. */
export const openPoster = (data: PosterData | (() => Promise<PosterData>)) =>
  openLazySheet(async () => {
    const [{ PosterSheet }, , posterData] = await Promise.all([
      import('./views/PosterSheet'),
      loadTexts('share'),
      typeof data === 'function' ? data() : data,
    ]);
    return {
      default: ({ onDone }: { onDone: () => void }) =>
        createElement(PosterSheet, { data: posterData, onDone }),
    };
  }, {});
