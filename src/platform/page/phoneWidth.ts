import { Dimensions, type ScaledSize } from 'react-native';
import { widestApp } from './widestApp';

/**
 * On a wide screen the app is as wide as a phone. Whoever asks for the width of the screen is told that of the app, libraries
 * too: this is the first to hear of each change, and what it changes there is what all others read.
 */
let most = widestApp;
let screen = 0;
const fit = ({ window }: { window: ScaledSize }) => {
  screen = window.width;
  // A phone on its side isn't wide: until it has turned back, its pages would stand in a strip in the middle.
  if (window.height > widestApp) window.width = Math.min(screen, most);
};
fit({ window: Dimensions.get('window') });
Dimensions.addEventListener('change', fit);

const allow = (width: number) => {
  most = width;
  Dimensions.set({
    window: { ...Dimensions.get('window'), width: screen },
    screen: Dimensions.get('screen'),
  });
};

/** Gives the app the whole screen, until it is told to end that. */
export const fillScreen = () => {
  allow(Infinity);
  return () => allow(widestApp);
};

/** Where the app begins, from the left of the screen. */
export const leftOfApp = () => (screen - Dimensions.get('window').width) / 2;
