/*
 * Renders a list of icons with translated texts, coloured by the current theme.
 */
import type { LucideIcon } from 'lucide-react-native';
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/**
 * The text is a message id, translated only on rendering, so that lists can be constants outside
 * of components.
 */
export type Reason = readonly [Icon: LucideIcon, text: PlainMessageId];

/** Advantages of a card, one per line. */
export const Reasons = ({ reasons }: { reasons: readonly Reason[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // The message id is also the React key, so a text must not occur twice in one list.
  return (
    <View style={style.reasons}>
      {reasons.map(([Icon, text]) => (
        <View key={text} style={style.reason}>
          <Icon size={20} strokeWidth={1.75} color={accent} />
          <Text style={style.text}>{st(text)}</Text>
        </View>
      ))}
    </View>
  );
};

/**
 * `flex: 1` makes long texts wrap beside the icon instead of overflowing the row.
 */
const styles = createStyles((t) => ({
  reasons: { gap: 14 },
  reason: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  text: { flex: 1, ...font.body, color: t.accentSub },
}));
