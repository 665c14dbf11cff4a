/*
 * Hands the children to the overlay store in effects and renders nothing in place.
 */
import { type ReactElement, useEffect, useRef } from 'react';
import { type Overlay, showOverlay } from './overlays';

/** Renders its children above all pages while it is mounted. */
export const Portal = ({ children }: { children: ReactElement }) => {
  const overlay = useRef<Overlay>(undefined);
  useEffect(() => {
    if (overlay.current) overlay.current.update(children);
    else overlay.current = showOverlay(() => children);
  }, [children]);
  useEffect(
    () => () => {
      overlay.current?.destroy();
      // Effects that run again, as in Strict Mode, then show a new overlay instead of updating a
      // removed one.
      overlay.current = undefined;
    },
    [],
  );
  return null;
};
