import { memo } from 'react';
import { Platform, Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { HeardText } from '@/component/text/HeardText';
import { shortFormatValue } from '@/market/views/orderBook/shortFormatValue';

/** With large letters, a price and its quantity would run into each other. */
const maxGrowth = 1.2;

/** Browsers read no label of a text that is no control, and phones can't hide a part of a text. */
const isBrowser = Platform.OS === 'web';

interface PriceProps {
  price?: number;
  side: 'buy' | 'sell';
  precision?: number;
}

/** Its colour tells who buys and who sells; those who can't see it hear that before the price. */
export const PriceCell = memo(({ price, side, precision }: PriceProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const text = price === undefined ? '--' : num(price, { precision, pad: true, subscriptZeros: true });
  const word = st(side === 'buy' ? 'order_book_buy' : 'order_book_sell');
  return (
    <Text
      {...(!isBrowser && { accessibilityLabel: `${word} ${text}` })}
      maxFontSizeMultiplier={maxGrowth}
      style={[style.figure, style[side]]}
    >
      {isBrowser && <HeardText>{`${word} `}</HeardText>}
      {text}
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
  const num = useNum();
  const locale = useLocale();
  return (
    <Text numberOfLines={1} maxFontSizeMultiplier={maxGrowth} style={[style.figure, style.quantity]}>
      {quantity === undefined
        ? '--'
        : shortFormatValue({
            value: quantity,
            // Figures below each other end at the same place.
            $num: (value, options) => num(value, { ...options, pad: true }),
            locale,
            precision,
          })}
    </Text>
  );
});

const styles = createStyles((t) => ({
  figure: { ...font.label, fontVariant: ['tabular-nums'] },
  buy: { color: t.increase },
  sell: { color: t.decrease },
  quantity: { color: t.accent },
}));
