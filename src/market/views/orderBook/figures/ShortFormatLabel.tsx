import type { ReactNode } from 'react';
import { Text, type TextProps } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { getPrecisionQty } from '@/network/number/NumberFormatter';

interface Props extends TextProps {
  /** Only texts and numbers are written as figures. */
  children?: ReactNode;
  precision: number;
}

/** A figure without separators between its thousands. */
export const ShortFormatLabel = ({ children, precision, ...text }: Props) => {
  const { $num } = useTranslators();
  const isFigure = typeof children === 'string' || typeof children === 'number';
  return (
    <Text {...text}>
      {isFigure
        ? getPrecisionQty({ val: children, $num, precision, numOptions: { grouping: false } })
        : children}
    </Text>
  );
};
