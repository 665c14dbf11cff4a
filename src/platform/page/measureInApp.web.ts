import type { View } from 'react-native';

/** Measures a view's position within the app, which is centred in wide windows. */
export const measureInApp = (view: View | null, onMeasured: Parameters<View['measureInWindow']>[0]) =>
  view?.measureInWindow((left, ...rest) =>
    onMeasured(left - document.body.getBoundingClientRect().left, ...rest),
  );
