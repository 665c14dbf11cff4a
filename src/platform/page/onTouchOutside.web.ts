import type { View } from 'react-native';
import { hasNoFocus } from './lastFocused.web';

/** Props of the app's outermost view. Only needed on phones. */
export const touchReportProps = {};

const isOverlapping = (one: Element, other: Element) => {
  const [first, second] = [one.getBoundingClientRect(), other.getBoundingClientRect()];
  return first.top < second.bottom && second.top < first.bottom;
};

/**
 * Calls `leave` when the user presses something outside of a view, or focuses a control that it covers. Returns a function that
 * ends it.
 */
export const onTouchOutside = (getView: () => View | null, leave: () => void): (() => void) => {
  const listen = ({ type, target }: Event) => {
    const view: unknown = getView();
    if (!(view instanceof Element) || !(target instanceof Element) || view.contains(target)) return;
    // `hasNoFocus`: the focus was only moved away from a disabled button.
    if (type === 'pointerdown' || (!hasNoFocus() && isOverlapping(view, target))) leave();
  };
  // Capture phase, as buttons stop the propagation.
  document.addEventListener('pointerdown', listen, true);
  document.addEventListener('focusin', listen, true);
  return () => {
    document.removeEventListener('pointerdown', listen, true);
    document.removeEventListener('focusin', listen, true);
  };
};
