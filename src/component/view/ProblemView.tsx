/*
 * Renders a centred message page that is announced as an alert, with a heading, a text and, where
 * the caller passes one, a button. It keeps no state, so leaving or retrying is up to the caller's
 * `action`.
 */
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { MainButton } from '../button/MainButton';

interface Props {
  title: string;
  text: string;
  /**
   * Spread as it is onto `MainButton`, so its keys have to match that button's props. Without it,
   * no button is drawn.
   */
  action?: { title: string; onPress: () => void };
}

/** A page that can't be shown: what happened, and the way on. */
export const ProblemView = ({ title, text, action }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.page} role="alert">
      <Text style={style.title} role="heading">
        {title}
      </Text>
      <Text style={style.text}>{text}</Text>
      {action && <MainButton {...action} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, justifyContent: 'center', padding: 32, backgroundColor: t.c_FFFFFF_121317 },
  title: { fontSize: 20, fontWeight: '600', color: t.c_292C33_FFFFFF, textAlign: 'center' },
  text: {
    fontSize: 14,
    lineHeight: 20,
    color: t.c_6E727D_9AA0AA,
    textAlign: 'center',
    marginTop: 8,
    marginBottom: 24,
  },
}));
