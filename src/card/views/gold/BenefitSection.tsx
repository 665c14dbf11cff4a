/*
 * Renders a translated heading and below it one row per message, each with a dot or a number in
 * front. Numbers come from the position in the list, so reordering the messages renumbers them.
 */
import { StyleSheet, Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { gold } from './gold';

interface Props {
  title: PlainMessageId;
  /**
   * The ids also serve as React keys, so none may occur twice in a list.
   */
  lines: readonly PlainMessageId[];
  /** Numbers the lines, for steps in a fixed order. */
  isNumbered?: boolean;
}

/** Titled list of instructions or rules. */
export const BenefitSection = ({ title, lines, isNumbered = false }: Props) => {
  const st = useStr();
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.title}>
        {st(title)}
      </Text>
      {lines.map((id, index) => (
        <View key={id} style={styles.line}>
          <View style={isNumbered ? styles.numberBadge : styles.dot}>
            {isNumbered && <Text style={styles.number}>{index + 1}</Text>}
          </View>
          <Text style={styles.text}>{st(id)}</Text>
        </View>
      ))}
    </View>
  );
};

/**
 * Dot and badge are centred at the same height: 9 + 4 / 2 = 11 and 22 / 2 = 11. The dot takes up 4
 * + 2 × 4 = 12 points of width.
 */
const styles = StyleSheet.create({
  section: { gap: 12 },
  title: { ...font.large, fontWeight: '600', color: gold.text },
  line: { flexDirection: 'row', gap: 12 },
  numberBadge: {
    width: 22,
    height: 22,
    borderRadius: 11,
    borderWidth: 1,
    borderColor: gold.quiet,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: {
    width: 4,
    height: 4,
    marginTop: 9,
    marginHorizontal: 4,
    borderRadius: 2,
    backgroundColor: gold.quiet,
  },
  number: { ...font.label, fontWeight: '600', color: gold.title },
  text: { flex: 1, ...font.body, color: gold.quiet },
});
