/*
 * Nests the unit inside the amount's text, so that both share one line and shrink together, and
 * the unit inherits what its own style doesn't set, such as the colour.
 */
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShrinkingText } from './ShrinkingText';

interface Props {
  text: string | number;
  /**
   * Without it, the space before the unit is left out too.
   */
  currency?: string;
  textStyle?: StyleProp<TextStyle>;
  currencyStyle?: StyleProp<TextStyle>;
}

/** An amount with its unit in a less prominent style. */
export const CurrencyText = ({ text, currency, textStyle, currencyStyle }: Props) => {
  const style = useStyle(styles);
  return (
    <ShrinkingText style={[style.amount, textStyle]}>
      {text}
      {currency ? <Text style={[style.unit, currencyStyle]}>{` ${currency}`}</Text> : null}
    </ShrinkingText>
  );
};

const styles = createStyles((t) => ({
  amount: { fontSize: 14, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  unit: { fontSize: 11, fontWeight: '400' },
}));
