import type { ReactNode } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormScroll, type FormScrollProps } from './FormScroll';

interface Props extends FormScrollProps {
  /** Fixed above the scrolling content. */
  head?: ReactNode;
  /** Fixed below the content, also while the keyboard is open. */
  foot?: ReactNode;
}

/** Layout of a page with a form. */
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
