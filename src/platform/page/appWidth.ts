import { Dimensions, type ScaledSize } from 'react-native';
import { appWidthLimit } from './appWidthLimit';

let maxAppWidth = appWidthLimit;
/** Width of the window before it is limited. */
let screen = 0;

/**
 * On wide screens, the app is as wide as a phone. Overrides the window's width for all code, including libraries. This listener
 * must be the first, as later ones read the changed object.
 */
const limitWidth = ({ window }: { window: ScaledSize }) => {
  screen = window.width;
  // Phones in landscape keep their full width.
  if (window.height > appWidthLimit) window.width = Math.min(screen, maxAppWidth);
};
limitWidth({ window: Dimensions.get('window') });
Dimensions.addEventListener('change', limitWidth);

const setMaxWidth = (width: number) => {
  maxAppWidth = width;
  // Emits a change, at which `limitWidth` applies the new maximum.
  Dimensions.set({
    window: { ...Dimensions.get('window'), width: screen },
    screen: Dimensions.get('screen'),
  });
};

/** Lets the app use the whole screen. Returns a function that restores the width. */
export const fillScreen = () => {
  setMaxWidth(Infinity);
  return () => setMaxWidth(appWidthLimit);
};

/** Distance between the left edges of the screen and the app. */
export const appOffsetLeft = () => (screen - Dimensions.get('window').width) / 2;
