import { createLiveValue } from '@/base/store/liveValue';

/** Over the page title, in the middle, near the bottom, or at a distance from the top in pixels. */
export type ToastPosition = 'top' | 'center' | 'bottom' | number;

export interface Toast {
  id: number;
  text: string;
  position: ToastPosition;
  /** In milliseconds, including the fade in and out. */
  duration: number;
}

const toasts = createLiveValue<readonly Toast[]>([]);
let lastId = 0;

/** Pages use the functions in `./toast` instead. Returns a function that removes the toast early. */
export const showToast = (text: string, position: ToastPosition, duration: number): (() => void) => {
  lastId += 1;
  const toast = { id: lastId, text, position, duration };
  // Two toasts at the same position would be unreadable.
  toasts.set([...toasts.get().filter((other) => other.position !== position), toast]);
  const remove = () => {
    clearTimeout(timer);
    toasts.set(toasts.get().filter((other) => other !== toast));
  };
  const timer = setTimeout(remove, duration);
  return remove;
};

export const useToasts = toasts.use;
