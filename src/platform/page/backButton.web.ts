import { onBrowserNavigation } from './browserSteps';

const listeners: (() => boolean)[] = [];
/** Calls the listeners, the last one first, until one returns true. Returns whether one did. */
const goBack = () => listeners.findLast((listener) => listener()) !== undefined;

const handleKey = ({ key, isComposing }: KeyboardEvent) => {
  if (key === 'Escape' && !isComposing) goBack();
};
let stopBrowserSteps = () => {};

/** Handles the browser's back button and Escape. The last listener is called first; return true to prevent the default action. */
export const onBackButton = (listener: () => boolean) => {
  if (!listeners.length) {
    // Capture phase, as text fields stop the propagation of keys.
    document.addEventListener('keydown', handleKey, true);
    stopBrowserSteps = onBrowserNavigation(({ isBack }) => isBack && goBack());
  }
  listeners.push(listener);
  return () => {
    listeners.splice(listeners.lastIndexOf(listener), 1);
    if (listeners.length) return;
    document.removeEventListener('keydown', handleKey, true);
    stopBrowserSteps();
  };
};
