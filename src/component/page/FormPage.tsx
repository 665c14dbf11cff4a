import type { ReactNode } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormScroll, type FormScrollProps } from './FormScroll';

interface Props extends FormScrollProps {
  /** Stands above what scrolls. */
  head?: ReactNode;
  /** Stays in sight below it, also while the keyboard is open. */
  foot?: ReactNode;
}

/** A page with fields, or all of it below its header. */
export const FormPage = ({ head, foot, ...scroll }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      {head}
      <FormScroll {...scroll} />
      {foot}
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
