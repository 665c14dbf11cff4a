// Spare: belongs to the interface of this area, but no page uses it at present.

import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextProps, type TextStyle } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { toFullWidthDigits } from '@/component/spare/texts';
import type { FormatNumber } from '@/market/views/orderBook/shortFormatValue';
import type { Numeric } from '@/network/number/SafeDecimal';
import { getPrecisionQty } from '@/network/spare/figures';

interface Props {
  children: Numeric;
  precision: number;
  $num: FormatNumber;
  style?: StyleProp<TextStyle>;
}

/** Number with full-width digits, which align with Chinese characters. */
export const OrderBookLabel = ({ children, precision, $num: num, style }: Props) => (
  <Text style={style}>
    {toFullWidthDigits(getPrecisionQty({ val: children, $num: num, precision, numOptions: {} }))}
  </Text>
);

interface ShortFormatLabelProps extends TextProps {
  /** Only strings and numbers are formatted. */
  children?: ReactNode;
  precision: number;
}

/** Number without thousands separators. */
export const ShortFormatLabel = ({ children, precision, ...text }: ShortFormatLabelProps) => {
  const num = useNum();
  const isFigure = typeof children === 'string' || typeof children === 'number';
  return (
    <Text {...text}>
      {isFigure
        ? getPrecisionQty({ val: children, $num: num, precision, numOptions: { grouping: false } })
        : children}
    </Text>
  );
};
