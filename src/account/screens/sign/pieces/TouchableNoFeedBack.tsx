import { TouchableWithoutFeedback, type TouchableWithoutFeedbackProps } from 'react-native';

/** What can be pressed without showing it. */
export const TouchableNoFeedBack = (props: TouchableWithoutFeedbackProps) => (
  <TouchableWithoutFeedback {...props} />
);
