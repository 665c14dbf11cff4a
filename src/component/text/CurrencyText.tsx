import { type StyleProp, Text, type TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  text: string | number;
  currency?: string;
  textStyle?: StyleProp<TextStyle>;
  currencyStyle?: StyleProp<TextStyle>;
}

/** An amount, and more quietly its unit. */
export const CurrencyText = ({ text, currency, textStyle, currencyStyle }: Props) => {
  const style = useStyle(styles);
  return (
    <Text style={[style.amount, textStyle]} numberOfLines={1}>
      {text}
      {currency ? <Text style={[style.unit, currencyStyle]}>{` ${currency}`}</Text> : null}
    </Text>
  );
};

const styles = createStyles((t) => ({
  amount: { fontSize: 14, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  unit: { fontSize: 11, fontWeight: '400' },
}));
