import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { products } from '@/rewards/referrals/products';
import { type RateSplit, splitRates } from '@/rewards/referrals/rates';
import type { LevelInfo, Parts } from '@/rewards/referrals/rebates';

const Bar = ({ split }: { split: RateSplit }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { title, color, my, other } = split;
  const mine = num(my / 100, { style: 'percent' });
  const theirs = num(other, { style: 'percent' });
  return (
    <View style={style.row}>
      <Text style={style.name}>{st(title)}</Text>
      <View style={style.track}>
        <View style={{ width: `${my}%`, backgroundColor: color }} />
        <View style={{ width: `${Number(other) * 100}%`, backgroundColor: color, opacity: 0.4 }} />
      </View>
      <Text aria-label={st('rebate_split_told', { mine, theirs })} style={style.value}>
        {mine}
        {Number(other) > 0 && <Text style={style.theirs}>{` + ${theirs}`}</Text>}
      </Text>
    </View>
  );
};

/**
 * Who gets what of the fees, product by product: the user the full colour, whoever comes with the code the pale one. The rest of
 * the bar is what the exchange keeps.
 */
export const SplitBars = ({ levelInfo, parts }: { levelInfo?: LevelInfo; parts?: Parts }) => {
  const st = useStr();
  const style = useStyle(styles);
  if (!levelInfo)
    return (
      <View style={style.list}>
        {products.map(({ part, title }) => (
          <View key={part} style={style.row}>
            <Text style={style.name}>{st(title)}</Text>
            <View style={style.track} />
            <Text style={style.value}>--</Text>
          </View>
        ))}
      </View>
    );
  const splits = splitRates(levelInfo, parts).filter(({ rate, other }) => rate > 0 || Number(other) > 0);
  return (
    <View style={style.list}>
      {splits.map((split) => (
        <Bar key={split.part} split={split} />
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  list: { gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { width: 88, ...font.label, color: t.secondary },
  track: {
    flex: 1,
    height: 8,
    flexDirection: 'row',
    overflow: 'hidden',
    borderRadius: 4,
    backgroundColor: t.divider,
  },
  value: {
    minWidth: 76,
    textAlign: 'right',
    ...font.label,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  theirs: { fontWeight: '400', color: t.secondary },
}));
