/*
 * Draws one bar segment and one legend entry for each part of an investment that has a positive
 * share.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Summary } from '@/bot/create/summary';

/** Bar that shows how an investment is divided, with the names of its parts. */
export const InvestmentParts = ({ parts }: Pick<Summary, 'parts'>) => {
  const style = useStyle(styles);
  const num = useNum();
  // A part with a share of 0 would still add a gap to the bar and an entry of 0% to the legend.
  const usedParts = parts?.filter(({ share }) => share > 0);
  if (!usedParts?.length) return null;
  // Summaries have at most three parts.
  const tones = [style.first, style.second, style.third];
  // `flexGrow` makes widths proportional: shares of 0.5, 0.3 and 0.2 fill 50%, 30% and 20% of the
  // bar, apart from the gaps. Both loops use the index in `usedParts`, so a dot has the color of
  // its segment.
  return (
    <View style={style.parts}>
      <View style={style.bar}>
        {usedParts.map(({ title, share }, index) => (
          <View key={title} style={[tones[index], { flexGrow: share }]} />
        ))}
      </View>
      {usedParts.map(({ title, share }, index) => (
        <View key={title} style={style.part}>
          <View style={[style.dot, tones[index]]} />
          <Text style={style.name}>
            {title} {num(share, { style: 'percent', precision: 2 })}
          </Text>
        </View>
      ))}
    </View>
  );
};

/**
 * The bar's full width takes up the first line of the wrapping row, which moves the legend below
 * it.
 */
const styles = createStyles((t) => ({
  parts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 8, marginBottom: 8 },
  bar: { width: '100%', height: 8, flexDirection: 'row', gap: 2, borderRadius: 4, overflow: 'hidden' },
  part: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  name: { ...font.label, color: t.secondary },
  first: { backgroundColor: t.action },
  second: { backgroundColor: t.secondarySub },
  third: { backgroundColor: t.divider },
}));
