/*
 * Draws a small warning line that opens a dialog with one button when tapped. The hook prepares
 * the dialog and returns `present`, which opens it; the component hands that function to its row,
 * and other views can use the hook without the row.
 */
import Info from 'lucide-react-native/icons/info';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { alertWith, ask } from '@/component/alert/ask';
import { inDialog } from '@/component/alert/places';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Explanation {
  title: string;
  content?: string;
  confirmText?: string;
}

/** An explanation with one button. */
export const useSingleAlert = ({ title, content = '', confirmText }: Explanation) => {
  const st = useStr();
  const theme = useTheme();
  // Only a missing label falls back to the translated one.
  const name = confirmText ?? st('got_it_title');
  return {
    // The answer is dropped, since a single button leaves no choice. Callers get nothing back, so
    // they can't wait for the dialog to close.
    present: () =>
      void ask(inDialog, alertWith({ theme, title, content }, [{ name, answer: true }])).subscribe(),
  };
};

/**
 * Below the price of a pair that is shown the other way round; a tap explains it.
 *
 * @public
 */
export const CMPriceTip = ({ tip, desc }: { tip?: string; desc?: string }) => {
  const style = useStyle(styles);
  const { colorWarning } = useTheme();
  const { present } = useSingleAlert({ title: useStr()('warning'), content: desc });
  // This return has to stay below the hooks: React needs the same hooks in each render, also while
  // there is no tip.
  if (!tip) return null;
  return (
    <TouchableOpacity role="button" hitSlop={14} onPress={present} style={style.row}>
      <Info size={12} color={colorWarning} />
      <Text style={style.tip}>{tip}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { marginTop: 6, flexDirection: 'row', alignItems: 'center', gap: 4 },
  tip: { flexShrink: 1, fontSize: 11, lineHeight: 15, color: t.colorWarning },
}));
