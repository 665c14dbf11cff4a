import { TouchableWithoutFeedback, type TouchableWithoutFeedbackProps } from 'react-native';

/** A touchable without visual feedback. */
export const TouchableNoFeedBack = (props: TouchableWithoutFeedbackProps) => (
  <TouchableWithoutFeedback {...props} />
);
