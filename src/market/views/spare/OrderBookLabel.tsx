import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextProps, type TextStyle } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { toFullWidthDigits } from '@/component/spare/texts';
import type { FormatNumber } from '@/market/views/orderBook/shortFormatValue';
import type { Numeric } from '@/network/number/SafeDecimal';
import { getPrecisionQty } from '@/network/spare/figures';

// Spare: a piece of the kit that no page shows today.

interface Props {
  children: Numeric;
  precision: number;
  $num: FormatNumber;
  style?: StyleProp<TextStyle>;
}

/** A figure whose digits are all as wide as Chinese characters, for columns between such texts. */
export const OrderBookLabel = ({ children, precision, $num: num, style }: Props) => (
  <Text style={style}>
    {toFullWidthDigits(getPrecisionQty({ val: children, $num: num, precision, numOptions: {} }))}
  </Text>
);

interface ShortFormatLabelProps extends TextProps {
  /** Only texts and numbers are written as figures. */
  children?: ReactNode;
  precision: number;
}

/** A figure without separators between its thousands. */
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
