import type { View } from 'react-native';
import { leftOfApp } from './phoneWidth';

/**
 * Where a view stands in the app, which a wide screen has in its middle. Android's `measureInWindow` begins below the status bar,
 * our pages behind it.
 */
export const placeInWindow = (view: View | null, tell: Parameters<View['measureInWindow']>[0]) =>
  view?.measure((_x, _y, width, height, left, top) => tell(left - leftOfApp(), top, width, height));
