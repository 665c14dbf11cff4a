import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ErrorText } from '@/component/text/ErrorText';

/** An error of the whole form. Renders nothing without a text. */
export const FormError = ({ text }: { text?: string }) => {
  const style = useStyle(styles);
  if (!text) return null;
  return <ErrorText style={style.error}>{text}</ErrorText>;
};

const styles = createStyles((t) => ({
  error: { ...font.body, color: t.error },
}));
