import { AccessibilityInfo, type View } from 'react-native';

/** Moves the focus of screen readers to a view that has replaced another. */
export const focusScreenReader = (view: View | null) => {
  if (view) AccessibilityInfo.sendAccessibilityEvent(view, 'focus');
};
