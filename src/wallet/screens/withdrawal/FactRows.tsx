/*
 * Lays out pairs of label and value as rows, in the order given, with values that can be selected
 * for copying.
 */
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

/**
 * The label is also the React key of its row, so labels within one list must differ. A value of
 * "0" is still shown.
 */
type Fact = readonly [label: string, value: string | undefined];

/** What is about to happen, line by line. Facts without a value are left out; long ones are told in full. */
export const FactRows = ({ facts }: { facts: readonly Fact[] }) => {
  const style = useStyle(styles);
  return (
    <View style={style.rows}>
      {facts.map(
        ([label, value]) =>
          value !== undefined &&
          value !== '' && (
            <View key={label} style={style.row}>
              <Text style={style.label}>{label}</Text>
              <Text selectable style={style.value}>
                {value}
              </Text>
            </View>
          ),
      )}
    </View>
  );
};

/**
 * The label never shrinks but ends at 45% of the row. The value takes the rest and breaks within
 * its own column.
 */
const styles = createStyles((t) => ({
  rows: { gap: 12 },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 20 },
  label: { flexShrink: 0, maxWidth: '45%', fontSize: 14, lineHeight: 20, color: t.secondary },
  value: {
    flex: 1,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'right',
    wordBreak: 'break-word',
    fontVariant: ['tabular-nums'],
  },
}));
