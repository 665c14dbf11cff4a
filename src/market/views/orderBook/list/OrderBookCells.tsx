/*
 * Provides the price and quantity cells of an order book. Both are memoized on plain values and
 * write "--" while their number is undefined, so a row can be drawn before its data exists.
 */
import { memo } from 'react';
import { Text } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { shortFormatValue } from '../figures/shortFormatValue';

/** With large letters, a price and its quantity would run into each other. */
const maxGrowth = 1.2;

interface PriceProps {
  price?: number;
  side: 'buy' | 'sell';
  precision?: number;
}

/**
 * Only undefined counts as missing: a price of 0 is still formatted. `precision` may be undefined
 * too and is passed on as it is.
 */
export const PriceCell = memo(({ price, side, precision }: PriceProps) => {
  const style = useStyle(styles);
  const { $num } = useTranslators();
  return (
    <Text maxFontSizeMultiplier={maxGrowth} style={[style.figure, style[side]]}>
      {price === undefined ? '--' : $num(price, { precision, pad: true, subscriptZeros: true })}
    </Text>
  );
});

interface QuantityProps {
  quantity?: number;
  /** Decimals of the pair's quantities. */
  precision: number;
}

export const QuantityCell = memo(({ quantity, precision }: QuantityProps) => {
  const style = useStyle(styles);
  // The locale decides the units in which large quantities are shortened. In the formatter below,
  // `pad` comes after the spread, so it wins over a `pad` in the given options.
  const { $num, locale } = useTranslators();
  return (
    <Text numberOfLines={1} maxFontSizeMultiplier={maxGrowth} style={[style.figure, style.quantity]}>
      {quantity === undefined
        ? '--'
        : shortFormatValue({
            value: quantity,
            // Figures below each other end at the same place.
            $num: (value, options) => $num(value, { ...options, pad: true }),
            locale,
            precision,
          })}
    </Text>
  );
});

/**
 * `buy` and `sell` are looked up by the `side` prop, so their names must match its values.
 */
const styles = createStyles((t) => ({
  figure: { ...font.label, fontVariant: ['tabular-nums'] },
  buy: { color: t.increase },
  sell: { color: t.decrease },
  quantity: { color: t.accent },
}));
