import { createLiveValue } from '@/base/store/liveValue';

/** Over the page's title, in the middle of the screen, near its bottom, or so far from its top. */
export type ToastPosition = 'top' | 'center' | 'bottom' | number;

export interface Toast {
  id: number;
  text: string;
  position: ToastPosition;
  /** In milliseconds, with its coming and going. */
  duration: number;
}

const shown = createLiveValue<readonly Toast[]>([]);
let lastId = 0;

/** Gives the way to take it away before its time. */
export const showToast = (text: string, position: ToastPosition, duration: number): (() => void) => {
  lastId += 1;
  const toast = { id: lastId, text, position, duration };
  // Two at one place could not be read.
  shown.set([...shown.get().filter((other) => other.position !== position), toast]);
  const takeAway = () => {
    clearTimeout(timer);
    shown.set(shown.get().filter((other) => other !== toast));
  };
  const timer = setTimeout(takeAway, duration);
  return takeAway;
};

export const useToasts = shown.use;
