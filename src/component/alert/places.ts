import type { ReactElement } from 'react';
import { showOverlay } from '@/component/overlay/overlays';
import { openSheet, type SnapPoint } from '@/component/sheet/appSheet';

/** Draws a view, hears when the user has sent it away, and gives the way to take it back. */
export type Place = (view: ReactElement, onLeft: () => void) => () => void;

/** Above everything. What the view holds says what a tap outside and the back button do. */
export const inDialog: Place = (view, onLeft) => showOverlay(() => view, onLeft).destroy;

/** On the stack of sheets. */
export const inSheet =
  (snapPoints?: SnapPoint[]): Place =>
  (view, onLeft) =>
    openSheet(view, snapPoints, undefined, onLeft);
