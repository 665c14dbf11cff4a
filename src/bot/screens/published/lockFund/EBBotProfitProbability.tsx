/*
 * Shows a table with one row per holding time: the average return and the share of grids that made
 * a profit, the latter as a bar and as a number. The rows come from `profitProbabilities`, and
 * `thirdsOf` splits each percentage into the parts that `ProbabilityBar` draws.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { profitProbabilities, thirdsOf } from '@/bot/published/lockFund/probabilities';
import { FractionBar } from '@/component/progress/FractionBar';
import { useQuery } from '@/network/query/useQuery';

/** Bar in three parts, filled up to `percent`, with a pointer at its end. */
const ProbabilityBar = ({ percent }: { percent: number }) => {
  const style = useStyle(styles);
  const { accentSub } = useTheme();
  // Hidden from screen readers, as the row repeats the percentage as text. `fill` is a fraction of
  // one part, not of the whole bar: 0.5 places the pointer in the middle of its part. `start`
  // follows the direction of writing.
  return (
    <View style={style.bar} aria-hidden>
      {thirdsOf(percent).map(({ key, fill, isEnd }) => (
        <View key={key} style={style.part}>
          <FractionBar share={fill} color={accentSub} />
          {isEnd && <View style={[style.pointer, { start: `${fill * 100}%` }]} />}
        </View>
      ))}
    </View>
  );
};

/**
 * Probability that a lock-fund grid ("EB" in names), which is meant to run for long, makes a profit, by holding time. Renders
 * nothing if unavailable.
 */
export const EBBotProfitProbability = () => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { data: rows = [] } = useQuery(profitProbabilities());
  // The default of an empty array makes loading, failure and an empty answer look the same here:
  // no card. The hooks all stand above this line, since their number must not change between
  // renders.
  if (!rows.length) return null;
  // The number format expects fractions: a `gain` of 0.123 becomes +12.3%, while a `percent` of 85
  // must first be divided to 0.85. `days` is the key, so each holding time may occur only once.
  return (
    <View style={style.card}>
      <View style={style.texts}>
        <Text role="heading" style={style.title}>
          {st('lock_fund_odds')}
        </Text>
        <Text style={style.text}>{st('lock_fund_odds_text')}</Text>
      </View>
      <View style={style.row}>
        <Text style={[style.caption, style.first]}>{st('lock_fund_odds_time')}</Text>
        <Text style={[style.caption, style.second]}>{st('lock_fund_odds_gain')}</Text>
        <Text style={[style.caption, style.third]}>{st('lock_fund_odds_share')}</Text>
      </View>
      {rows.map(({ days, gain, percent }) => (
        // `gain` is the average return as a fraction, `percent` the percentage of grids with a profit.
        <View key={days} style={style.row}>
          <Text style={[style.value, style.first]}>{st('lock_fund_odds_days', { days })}</Text>
          <Text style={[style.value, style.second]}>
            {num(gain, { style: 'percent', precision: 1, sign: 'always' })}
          </Text>
          <View style={[style.third, style.odds]}>
            <ProbabilityBar percent={percent} />
            <Text style={[style.value, style.percent]}>
              {num(percent / 100, { style: 'percent', precision: 0 })}
            </Text>
          </View>
        </View>
      ))}
    </View>
  );
};

/**
 * The heading and the rows share `first`, `second` and `third`, which keeps the columns aligned.
 * The fixed width of `percent` gives all bars the same length. `pointer` has no content: its
 * borders form a triangle that points down, 8 wide and 5 high. The margin of -4 centres it on the
 * end of the fill, and a `top` of -7 leaves a gap of 2 above the bar, within the bar's padding of
 * 8.
 */
const styles = createStyles((t) => ({
  card: { gap: 12 },
  texts: { gap: 4 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  first: { width: '24%' },
  second: { width: '26%', textAlign: 'center' },
  third: { flex: 1, textAlign: 'right' },
  caption: { ...font.tag, color: t.secondary },
  value: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  odds: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  percent: { width: 40, textAlign: 'right', fontWeight: '600' },
  bar: { flex: 1, flexDirection: 'row', gap: 2, paddingTop: 8 },
  part: { flex: 1 },
  pointer: {
    position: 'absolute',
    top: -7,
    marginStart: -4,
    borderLeftWidth: 4,
    borderRightWidth: 4,
    borderTopWidth: 5,
    borderLeftColor: 'transparent',
    borderRightColor: 'transparent',
    borderTopColor: t.accent,
  },
}));
