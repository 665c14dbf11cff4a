import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture';
import { AppState } from 'react-native';

let count = 0;

/**
 * Keeps the screen out of screenshots, and out of the pictures by which the phone lists its open apps, until what this
 * returns is called. Android draws nothing new once the app is left: it takes the picture of what was there before.
 */
export const hideScreen = () => {
  const name = `private ${(count += 1)}`;
  const hiding = preventScreenCaptureAsync(name).catch(() => undefined);
  const show = () => void hiding.then(() => allowScreenCaptureAsync(name)).catch(() => undefined);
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
