import { onBrowserStep } from './browserSteps';

const listeners: (() => boolean)[] = [];
const goBack = () => listeners.findLast((listener) => listener()) !== undefined;

const hearKey = ({ key, isComposing }: KeyboardEvent) => {
  if (key === 'Escape' && !isComposing) goBack();
};
let stopHearing = () => {};

/**
 * Browsers have two back buttons: their own, and Escape. The last listener is asked first; one that returns true has
 * dealt with it.
 */
export const onBackButton = (listener: () => boolean) => {
  if (!listeners.length) {
    // Before the text fields, which let no key press pass.
    document.addEventListener('keydown', hearKey, true);
    stopHearing = onBrowserStep(({ isBack }) => isBack && goBack());
  }
  listeners.push(listener);
  return () => {
    listeners.splice(listeners.lastIndexOf(listener), 1);
    if (listeners.length) return;
    document.removeEventListener('keydown', hearKey, true);
    stopHearing();
  };
};
