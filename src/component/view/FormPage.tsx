import type { ReactNode, Ref } from 'react';
import { KeyboardAvoidingView, ScrollView, type ScrollViewProps } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';

interface Props extends ScrollViewProps {
  ref?: Ref<ScrollView>;
  /** Stands above what scrolls. */
  head?: ReactNode;
  /** Stays in sight below it, also while the keyboard is open. */
  foot?: ReactNode;
}

/** A page with fields, or all of it below its header: a button works at the first tap, also while the keyboard is open. */
export const FormPage = ({ head, foot, ...scroll }: Props) => {
  const style = useStyle(styles);
  return (
    <KeyboardAvoidingView behavior={Constants.isIos ? 'padding' : undefined} style={style.page}>
      {head}
      <ScrollView keyboardShouldPersistTaps="handled" {...scroll} />
      {foot}
    </KeyboardAvoidingView>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
