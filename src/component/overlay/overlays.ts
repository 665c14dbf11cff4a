import type { ReactElement } from 'react';
import { createLiveValue } from '@/base/store/liveValue';

interface OverlayEntry {
  id: number;
  element: ReactElement;
  onFailure?: () => void;
}

export interface Overlay {
  update: (element: ReactElement) => void;
  /** Can be called repeatedly. */
  destroy: () => void;
}

let lastId = 0;
const overlays = createLiveValue<readonly OverlayEntry[]>([]);

export const removeOverlay = (id: number) =>
  overlays.set(overlays.get().filter((overlay) => overlay.id !== id));

/**
 * Shows a view above pages and sheets, from code outside of components: `showOverlay((close) => <Notice onClose={close} />)`.
 * `onFailure` is called if it fails to render.
 */
export const showOverlay = (create: (close: () => void) => ReactElement, onFailure?: () => void): Overlay => {
  lastId += 1;
  const id = lastId;
  const destroy = () => removeOverlay(id);
  overlays.set([...overlays.get(), { id, element: create(destroy), onFailure }]);
  return {
    update: (element) =>
      overlays.set(overlays.get().map((overlay) => (overlay.id === id ? { ...overlay, element } : overlay))),
    destroy,
  };
};

export const useOverlays = overlays.use;
