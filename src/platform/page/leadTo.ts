import { AccessibilityInfo, type View } from 'react-native';

/** Leads screen readers to what has taken another's place. */
export const leadTo = (view: View | null) => {
  if (view) AccessibilityInfo.sendAccessibilityEvent(view, 'focus');
};
