/*
 * Shows a small title above one large figure with its coin. The value arrives as finished text and
 * is neither parsed nor formatted here, so the caller handles rounding and chooses the gain
 * colour.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShrinkingText } from '@/component/text/ShrinkingText';

interface Props {
  title: string;
  /** "--" if unknown. */
  value: string;
  /**
   * Nested in the value's text after a space, so both shrink and wrap as one.
   */
  coin: string;
  /** Shows the value in the colour of profits. */
  isGain?: boolean;
}

/** Main value of a sheet. */
export const MainValue = ({ title, value, coin, isGain = false }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.box}>
      <Text style={style.title}>{title}</Text>
      <ShrinkingText style={[style.value, isGain && style.gain]}>
        {value}
        <Text style={style.coin}>{` ${coin}`}</Text>
      </ShrinkingText>
    </View>
  );
};

/**
 * `gain` follows `value` in the style array, so its colour wins. `coin` sets its own colour and
 * stays secondary even then.
 */
const styles = createStyles((t) => ({
  box: { gap: 4, paddingBottom: 8 },
  title: { ...font.label, color: t.secondary },
  value: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  gain: { color: t.increase },
  coin: { fontSize: 14, fontWeight: '400', color: t.secondary },
}));
