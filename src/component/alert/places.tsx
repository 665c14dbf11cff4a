import { lazy, type ReactElement, Suspense } from 'react';
import { showOverlay } from '../overlay/overlays';
import { openSheet, type SheetOptions, type SnapPoint } from '../sheet/appSheet';

/**
 * Draws a view, hears when the user has sent it away, and gives the way to take it back: after an answer it may take its
 * time, else its room is needed.
 */
export type Place = (view: ReactElement, onLeft: () => void) => (isAnswered: boolean) => void;

/** Above everything. What the view holds says what a tap outside and the back button do. */
export const inDialog: Place = (view, onLeft) => showOverlay(() => view, onLeft).destroy;

/** On the stack of sheets. */
export const inSheet =
  (snapPoints?: SnapPoint[]): Place =>
  (view, onLeft) =>
    openSheet(view, snapPoints, undefined, onLeft);

const loadSheetView = async () => ({ default: (await import('../sheet/SheetView')).SheetView });

/** A sheet above everything, that no stack of sheets knows of. */
export const inTopSheet =
  (snapPoints: SnapPoint[], options?: SheetOptions): Place =>
  (view, onLeft) => {
    // Each sheet asks anew: what could not be loaded once may come the next time.
    const SheetView = lazy(loadSheetView);
    const draw = (isClosing: boolean) => (
      <Suspense>
        <SheetView {...{ snapPoints, options, isClosing }} onClosed={onClosed}>
          {view}
        </SheetView>
      </Suspense>
    );
    const onClosed = () => {
      overlay.destroy();
      onLeft();
    };
    const overlay = showOverlay(() => draw(false), onLeft);
    return (isAnswered) => (isAnswered ? overlay.update(draw(true)) : overlay.destroy());
  };
