/*
 * Renders small secondary-coloured texts for record lists: a padded line with an info icon for a
 * translated message id, and a bare text for a string that the caller has already composed. Both
 * use the same `note` style, so a change to it affects both.
 */
import Info from 'lucide-react-native/icons/info';
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** A note above a list. */
export const Tip = ({ id }: { id: PlainMessageId }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.tip}>
      <Info size={12} color={secondary} style={style.icon} />
      <Text style={style.note}>{st(id)}</Text>
    </View>
  );
};

/** A note below the values of a row. */
export const Note = ({ text }: { text: string }) => <Text style={useStyle(styles).note}>{text}</Text>;

/**
 * `flexShrink` lets a long text wrap beside the icon instead of running past the edge of the row.
 */
const styles = createStyles((t) => ({
  tip: { flexDirection: 'row', gap: 4, paddingHorizontal: 16, paddingVertical: 8 },
  icon: { marginTop: 2 },
  note: { flexShrink: 1, ...font.label, color: t.secondary },
}));
