/*
 * Draws the back and forward buttons from the history flags that `WebViewPage` keeps, and hands
 * presses back to it. It tracks no navigation itself, so the buttons change only when the frame
 * reports a move. In browsers, where both flags are reported as false, nothing appears.
 */
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow, ForwardArrow } from '@/component/icon/arrows';

interface Props {
  canGoBack: boolean;
  canForward: boolean;
  goBack: () => void;
  goForward: () => void;
}

/** Back and forward buttons below a web page, shown once the user has navigated. */
export const WebViewNavigator = ({ canGoBack, canForward, goBack, goForward }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // Has to stay below the hooks, which React needs to run in the same order on each render.
  if (!canGoBack && !canForward) return null;
  // An unavailable direction leaves an empty view of the button's size. With `space-between`, a
  // lone forward button would otherwise move to the start of the row.
  return (
    <View style={[style.bar, { paddingBottom: bottom }]}>
      {canGoBack ? (
        <TouchableOpacity aria-label={st('web_page_back')} onPress={goBack} style={style.button}>
          <BackArrow size={24} color={accent} />
        </TouchableOpacity>
      ) : (
        <View style={style.button} />
      )}
      {canForward ? (
        <TouchableOpacity aria-label={st('web_page_forward')} onPress={goForward} style={style.button}>
          <ForwardArrow size={24} color={accent} />
        </TouchableOpacity>
      ) : (
        <View style={style.button} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: {
    width: '100%',
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    backgroundColor: t.bg,
  },
  button: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
