import type { GestureResponderEvent, View } from 'react-native';
import { measureInApp } from './measureInApp';

const listeners = new Set<(y: number) => void>();

/** Props of the app's outermost view, which reports all touches. */
export const touchReportProps = {
  onTouchStart: ({ nativeEvent }: GestureResponderEvent) => {
    for (const listen of listeners) listen(nativeEvent.pageY);
  },
};

/**
 * Calls `leave` when the user touches the app above or below a view. In browsers also beside it, and when a control that the view
 * covers gets the focus. Returns a function that ends it.
 */
export const onTouchOutside = (getView: () => View | null, leave: () => void): (() => void) => {
  const listen = (y: number) =>
    measureInApp(getView(), (_start, top, _width, height) => {
      if (y < top || y > top + height) leave();
    });
  listeners.add(listen);
  return () => void listeners.delete(listen);
};
