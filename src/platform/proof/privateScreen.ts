import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture';
import { AppState } from 'react-native';

let count = 0;
let last: Promise<unknown> = Promise.resolve();
/** One after the other, whatever becomes of each. */
const then = (change: () => Promise<void>) => {
  last = last.then(change).catch(() => undefined);
};

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
/** Milliseconds after which a window that wasn't ready is asked again. */
const retries = [100, 500, 2000];

/** Until the phone has done it, or what was to be hidden is gone. */
const hide = async (holder: string, isWanted: () => boolean) => {
  for (const pause of [0, ...retries]) {
    if (pause) await wait(pause);
    if (!isWanted()) return;
    try {
      return await preventScreenCaptureAsync(holder);
    } catch {
      // The next try may find the window.
    }
  }
};

/**
 * Keeps the screen out of screenshots, and out of the pictures by which the phone lists its open apps, until what this
 * returns is called. Android draws nothing new once the app is left: it takes the picture of what was there before.
 */
export const hideScreen = () => {
  count += 1;
  const holder = `secret ${count}`;
  let isWanted = true;
  then(() => hide(holder, () => isWanted));
  const show = () => {
    isWanted = false;
    then(() => allowScreenCaptureAsync(holder));
  };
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
