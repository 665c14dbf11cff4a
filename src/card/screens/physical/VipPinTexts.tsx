/*
 * Lays out three texts, which the caller has already translated, in a column: the tip, the
 * headline, and the caption between two short lines. The colours are constants rather than values
 * of the current theme.
 */
import { StyleSheet, Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { gold } from '@/card/views/gold/gold';

interface Props {
  tips: string;
  headline: string;
  caption: string;
}

/** Texts of the PIN page in the design of VIP cards. */
export const VipPinTexts = ({ tips, headline, caption }: Props) => (
  <View style={styles.texts}>
    <Text style={styles.tips}>{tips}</Text>
    <Text role="heading" style={styles.headline}>
      {headline}
    </Text>
    <View style={styles.line}>
      <View style={styles.rule} />
      <Text style={styles.caption}>{caption}</Text>
      <View style={styles.rule} />
    </View>
  </View>
);

/**
 * The caption can shrink, so a long name wraps between the two lines instead of pushing them out
 * of the row.
 */
const styles = StyleSheet.create({
  texts: { alignItems: 'center', marginTop: 24 },
  tips: { ...font.body, lineHeight: 20, textAlign: 'center', color: 'rgba(255, 234, 213, 0.6)' },
  headline: { marginTop: 18, fontSize: 28, lineHeight: 46, textAlign: 'center', color: gold.headline },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  caption: { flexShrink: 1, fontSize: 20, lineHeight: 26, textAlign: 'center', color: gold.headline },
  rule: { width: 14, height: 0.5, backgroundColor: gold.headline },
});
