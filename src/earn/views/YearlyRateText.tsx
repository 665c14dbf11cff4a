import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Numeric } from '@/network/number/SafeDecimal';
import { percentText } from './percentText';

interface Props {
  /** As a fraction: 0.05 is 5%. */
  rate: Numeric | undefined;
  /** For the main number of a page. */
  isBig?: boolean;
  /** Caption that replaces the general one for yearly rates. */
  title?: string;
}

/** The yearly rate of a product; "--" while unknown. */
export const YearlyRateText = ({ rate, isBig = false, title }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // `NaN` while unknown, which is neither a gain nor a loss.
  const value = Number(rate);
  return (
    <View style={[style.column, isBig && style.bigColumn]}>
      <Text
        numberOfLines={1}
        style={[style.rate, value >= 0 && style.gain, value < 0 && style.loss, isBig && style.big]}
      >
        {percentText(rate, num)}
      </Text>
      <Text style={style.caption}>{title ?? st('earn_yearly_rate')}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { alignItems: 'flex-end' },
  bigColumn: { alignItems: 'flex-start' },
  rate: {
    ...font.title,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  gain: { color: t.increase },
  loss: { color: t.decrease },
  big: { ...font.figure },
  caption: { ...font.label, color: t.secondary },
}));
