import type { View } from 'react-native';
import { isControlFocused } from './lastFocused.web';

/** Props of the app's outermost view. Empty here: only phones need them to report touches, browsers send events. */
export const touchReportProps = {};

const isOverlapping = (one: Element, other: Element) => {
  const [first, second] = [one.getBoundingClientRect(), other.getBoundingClientRect()];
  return first.top < second.bottom && second.top < first.bottom;
};

/**
 * Calls `leave` when the user presses something outside of a view, or focuses a control that it covers. Banners close then, so that
 * they aren't in the way. Returns a function that removes the listeners.
 */
export const onTouchOutside = (getView: () => View | null, leave: () => void): (() => void) => {
  const listen = ({ type, target }: Event) => {
    const view: unknown = getView();
    if (!(view instanceof Element) || !(target instanceof Element) || view.contains(target)) return;
    if (type === 'pointerdown') {
      leave();
      return;
    }
    // Ignores views: when the focused button is disabled, the app moves the focus to the view around it, without the user.
    if (isControlFocused() && isOverlapping(view, target)) leave();
  };
  // Capture phase, as buttons stop the propagation.
  document.addEventListener('pointerdown', listen, true);
  document.addEventListener('focusin', listen, true);
  return () => {
    document.removeEventListener('pointerdown', listen, true);
    document.removeEventListener('focusin', listen, true);
  };
};
