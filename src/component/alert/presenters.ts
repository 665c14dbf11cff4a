import type { ReactElement } from 'react';
import { showOverlay } from '@/component/overlay/overlays';
import { openSheet, type SheetOptions } from '@/component/sheet/appSheet';

/** Shows a view, and returns a function that removes it. Calls `onLeft` after a sheet closed, or if a dialog fails to render. */
export type Presenter = (view: ReactElement, onLeft: () => void) => () => void;

/** Above all pages. The view itself handles taps outside and the back button. */
export const presentInDialog: Presenter = (view, onLeft) => showOverlay(() => view, onLeft).destroy;

/** In a new sheet. */
export const presentInSheet =
  (options?: SheetOptions): Presenter =>
  (view, onLeft) =>
    openSheet(view, options, onLeft);
