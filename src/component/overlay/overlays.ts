import type { ReactElement } from 'react';
import { createLiveValue } from '@/base/store/liveValue';

interface Shown {
  id: number;
  element: ReactElement;
  onFailure?: () => void;
}

export interface Overlay {
  update: (element: ReactElement) => void;
  /** Doing so twice changes nothing. */
  destroy: () => void;
}

let lastId = 0;
const shown = createLiveValue<readonly Shown[]>([]);

export const removeOverlay = (id: number) => shown.set(shown.get().filter((one) => one.id !== id));

/**
 * Draws something above the pages and the sheets, from code that has no view of its own:
 * `showOverlay((close) => <Notice onClose={close} />)`. What can't be drawn is taken away, and `onFailure` hears of it.
 */
export const showOverlay = (create: (close: () => void) => ReactElement, onFailure?: () => void): Overlay => {
  lastId += 1;
  const id = lastId;
  const destroy = () => removeOverlay(id);
  shown.set([...shown.get(), { id, element: create(destroy), onFailure }]);
  return {
    update: (element) => shown.set(shown.get().map((one) => (one.id === id ? { ...one, element } : one))),
    destroy,
  };
};

export const useOverlays = shown.use;
