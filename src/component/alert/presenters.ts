import type { ReactElement } from 'react';
import { showOverlay } from '@/component/overlay/overlays';
import { openSheet, type SheetOptions } from '@/component/sheet/appSheet';

/** Shows a view, and returns a function that removes it. Calls `onLeft` after a sheet closed, or if a dialog fails to render. */
export type Presenter = (view: ReactElement, onLeft: () => void) => () => void;

/** Shows the view above all pages. It handles taps outside and the back button itself. */
export const presentInDialog: Presenter = (view, onLeft) => showOverlay(() => view, onLeft).destroy;

/** Shows the view in a new sheet. */
export const presentInSheet =
  (options?: SheetOptions): Presenter =>
  (view, onLeft) =>
    openSheet(view, options, onLeft);
