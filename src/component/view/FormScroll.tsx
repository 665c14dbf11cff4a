import type { Ref } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

interface Props extends ScrollViewProps {
  ref?: Ref<ScrollView>;
}

/**
 * Scrolls a page with fields: the one in use stays above the keyboard, and a button works at the first tap. Sheets, and
 * a `FormPage`, whose foot stays in sight too, make room by themselves.
 */
export const FormScroll = (props: Props) => (
  <ScrollView automaticallyAdjustKeyboardInsets keyboardShouldPersistTaps="handled" {...props} />
);
