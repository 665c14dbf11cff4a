import type { ReactElement } from 'react';
import { createLiveValue } from '@/base/store/liveValue';

interface Shown {
  id: number;
  element: ReactElement;
}

export interface Overlay {
  update: (element: ReactElement) => void;
  /** Doing so twice changes nothing. */
  destroy: () => void;
}

let lastId = 0;
const shown = createLiveValue<readonly Shown[]>([]);

/**
 * Draws something above the pages and the sheets, from code that has no view of its own:
 * `showOverlay((close) => <Notice onClose={close} />)`.
 */
export const showOverlay = (create: (close: () => void) => ReactElement): Overlay => {
  lastId += 1;
  const id = lastId;
  const destroy = () => shown.set(shown.get().filter((one) => one.id !== id));
  shown.set([...shown.get(), { id, element: create(destroy) }]);
  return {
    update: (next) => shown.set(shown.get().map((one) => (one.id === id ? { id, element: next } : one))),
    destroy,
  };
};

export const useOverlays = shown.use;
