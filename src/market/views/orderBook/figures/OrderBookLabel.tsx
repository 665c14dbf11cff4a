import { type StyleProp, Text, type TextStyle } from 'react-native';
import { toFullWidthDigits } from '@/component/text/numberTexts';
import { getPrecisionQty } from '@/network/number/NumberFormatter';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { FormatNumber } from './shortFormatValue';

interface Props {
  children: Numeric;
  precision: number;
  $num: FormatNumber;
  style?: StyleProp<TextStyle>;
}

/** A figure whose digits are all as wide as Chinese characters, for columns between such texts. */
export const OrderBookLabel = ({ children, precision, $num, style }: Props) => (
  <Text style={style}>
    {toFullWidthDigits(getPrecisionQty({ val: children, $num, precision, numOptions: {} }))}
  </Text>
);
