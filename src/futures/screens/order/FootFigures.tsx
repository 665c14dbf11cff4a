/*
 * Draws pairs of name and value as rows, each on a single line; the texts arrive formatted, and
 * nothing is calculated here.
 */
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

/** What an order comes to, above the button that sends it: narrow rows beside the book. */
export const FootFigures = ({
  figures,
}: {
  /**
   * The name is also the row's React key, so no two pairs of one list may share it.
   */
  figures: readonly (readonly [name: string, value: string])[];
}) => {
  const style = useStyle(styles);
  return (
    <View>
      {figures.map(([name, value]) => (
        <View key={name} style={style.row}>
          <Text numberOfLines={1} style={style.name}>
            {name}
          </Text>
          <Text numberOfLines={1} adjustsFontSizeToFit style={style.value}>
            {value}
          </Text>
        </View>
      ))}
    </View>
  );
};

/**
 * Only the name grows, which pushes the value to the far edge; both may shrink when the row is
 * narrow.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 18, flexDirection: 'row', gap: 4 },
  name: { flexGrow: 1, flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
  value: { flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.accent, fontVariant: ['tabular-nums'] },
}));
