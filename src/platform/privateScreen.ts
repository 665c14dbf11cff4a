import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture';
import { AppState } from 'react-native';

let holders = 0;
let last: Promise<unknown> = Promise.resolve();
/** One after the other, whatever becomes of each. */
const then = (change: () => Promise<void>) => {
  last = last.then(change).catch(() => undefined);
};

/** An iPhone that is asked twice to hide its screen never shows it again: only the first asks, and the last takes it back. */
const show = () => {
  holders -= 1;
  if (holders === 0) then(() => allowScreenCaptureAsync());
};

/**
 * Keeps the screen out of screenshots, and out of the pictures by which the phone lists its open apps, until what this
 * returns is called. Android draws nothing new once the app is left: it takes the picture of what was there before.
 */
export const hideScreen = () => {
  holders += 1;
  if (holders === 1) then(() => preventScreenCaptureAsync());
  return () => {
    if (AppState.currentState === 'active') {
      show();
      return;
    }
    const listening = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return;
      listening.remove();
      show();
    });
  };
};
