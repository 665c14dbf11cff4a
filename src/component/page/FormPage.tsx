import type { ReactNode } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormScroll, type FormScrollProps } from './FormScroll';

interface Props extends FormScrollProps {
  /** Fixed above the scrolling content. */
  header?: ReactNode;
  /** Fixed below the content, also while the keyboard is open. */
  footer?: ReactNode;
}

/** Layout of a page with a form. */
export const FormPage = ({ header, footer, ...scroll }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      {header}
      <FormScroll {...scroll} />
      {footer}
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
