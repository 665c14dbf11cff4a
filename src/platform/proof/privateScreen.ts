import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture';
import { AppState } from 'react-native';

let count = 0;
let last: Promise<unknown> = Promise.resolve();
/** Runs changes one after the other, and ignores errors. */
const enqueue = (change: () => Promise<void>) => {
  last = last.then(change).catch(() => undefined);
};

const delay = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
/** Milliseconds between attempts if the window isn't ready. */
const retries = [100, 500, 2000];

/** Retries until screenshots are disabled, or no longer need to be. */
const disableCapture = async (key: string, isNeeded: () => boolean) => {
  for (const pause of [0, ...retries]) {
    if (pause) await delay(pause);
    if (!isNeeded()) return;
    try {
      return await preventScreenCaptureAsync(key);
    } catch {
      // The window may be ready at the next attempt.
    }
  }
};

/**
 * Excludes the screen from screenshots and the list of recent apps until the returned function is called. If that happens in the
 * background, the screen stays excluded until the app returns, as Android would otherwise capture the old content.
 */
export const preventScreenCapture = () => {
  count += 1;
  // Each call has its own key: screenshots stay disabled until all keys are released.
  const key = `secret ${count}`;
  let isNeeded = true;
  enqueue(() => disableCapture(key, () => isNeeded));
  const allowCapture = () => {
    isNeeded = false;
    enqueue(() => allowScreenCaptureAsync(key));
  };
  return () => {
    if (AppState.currentState === 'active') {
      allowCapture();
      return;
    }
    const subscription = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return;
      subscription.remove();
      allowCapture();
    });
  };
};
