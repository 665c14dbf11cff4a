import { createElement } from 'react';
import { loadTexts } from '@/base/texts/loadTexts';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { PosterData } from './poster';

/** The one way to share a picture. What it needs to know can come while its sheet opens. */
export const openPoster = (data: PosterData | (() => Promise<PosterData>)) =>
  openLazySheet(
    async () => {
      const [{ PosterSheet }, , known] = await Promise.all([
        import('./views/PosterSheet'),
        loadTexts('share'),
        typeof data === 'function' ? data() : data,
      ]);
      return {
        default: ({ onDone }: { onDone: () => void }) => createElement(PosterSheet, { data: known, onDone }),
      };
    },
    {},
    720,
  );
