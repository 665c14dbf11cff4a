import type { View } from 'react-native';

/** Where a view stands in the window. */
export const placeInWindow = (view: View | null, tell: Parameters<View['measureInWindow']>[0]) =>
  view?.measureInWindow(tell);
