import type { View } from 'react-native';

/** Where a view stands in the window. Android's `measureInWindow` begins below the status bar, our pages behind it. */
export const placeInWindow = (view: View | null, tell: Parameters<View['measureInWindow']>[0]) =>
  view?.measure((_x, _y, width, height, left, top) => tell(left, top, width, height));
