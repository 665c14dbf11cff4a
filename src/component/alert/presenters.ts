import type { ReactElement } from 'react';
import { showOverlay } from '@/component/overlay/overlays';
import { openSheet, type SheetOptions } from '@/component/sheet/appSheet';

/** Shows a view, calls `onLeft` when the user closes it, and returns a function that removes it. */
export type Presenter = (view: ReactElement, onLeft: () => void) => () => void;

/** Above all pages. The view itself handles taps outside and the back button. */
export const presentInDialog: Presenter = (view, onLeft) => showOverlay(() => view, onLeft).destroy;

/** In a new sheet. */
export const presentInSheet =
  (options?: SheetOptions): Presenter =>
  (view, onLeft) =>
    openSheet(view, options, onLeft);
