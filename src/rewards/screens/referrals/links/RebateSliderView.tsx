/*
 * Shows one product's split as text and as a slider for the friends' part. It keeps no state:
 * `onChange` passes the percentage up, and the new position comes back through `split`.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SliderV2 } from '@/component/slider/sliders';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { RateSplit } from '@/rewards/referrals/rates';

interface Props {
  split: RateSplit;
  /** Called with the friends' new share of the trading fees, as a whole percentage. */
  onChange: (percent: number) => void;
}

/** Splits the user's rebate with invited friends. All values are shares of the trading fees, not of the rebate. */
export const RebateSliderView = ({ split, onChange }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { title, rate, userShare, friendsShare } = split;
  // Takes fractions, while the slider counts in whole percent. With a rate of 0.3 and a friends'
  // share of "0.1", the slider runs from 0 to 30 and stands at 10, and `formatValue` divides by
  // 100 again before formatting. The maximum is rounded because 100 * 0.29 gives
  // 28.999999999999996 in floating point, which would put 29 out of reach.
  const toPercent = (share: Numeric) => num(share, { style: 'percent' });
  return (
    <View style={style.product}>
      <View style={style.line}>
        <Text style={style.title}>{st(title)}</Text>
        <Text style={style.value}>
          {st('rebate_split_told', { mine: toPercent(userShare), theirs: toPercent(friendsShare) })}
        </Text>
      </View>
      <SliderV2
        label={st('rebate_slider', { product: st(title) })}
        minValue={0}
        maxValue={Math.round(100 * rate)}
        step={1}
        valuePrecision={0}
        value={100 * Number(friendsShare)}
        formatValue={(percent) => toPercent(percent / 100)}
        onValueChange={onChange}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  product: { gap: 4 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  value: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
