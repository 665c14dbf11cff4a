import type { View } from 'react-native';

/** Where a view stands in the app, which a wide window has in its middle. */
export const placeInWindow = (view: View | null, tell: Parameters<View['measureInWindow']>[0]) =>
  view?.measureInWindow((left, ...rest) => tell(left - document.body.getBoundingClientRect().left, ...rest));
