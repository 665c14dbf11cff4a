import type { View } from 'react-native';

/** Measures a view's position within the app, which is centred in wide windows. */
export const measureInApp = (view: View | null, tell: Parameters<View['measureInWindow']>[0]) =>
  view?.measureInWindow((left, ...rest) => tell(left - document.body.getBoundingClientRect().left, ...rest));
