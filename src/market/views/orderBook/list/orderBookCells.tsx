import { memo } from 'react';
import { Platform, Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ScreenReaderText } from '@/component/text/ScreenReaderText';
import { shortFormatValue } from '@/market/views/orderBook/shortFormatValue';

/** Limits the font size, so that prices and quantities don't overlap. */
const maxFontScale = 1.2;

/** Screen readers in browsers ignore labels of plain texts, which therefore need a hidden text. */
const isBrowser = Platform.OS === 'web';

interface PriceProps {
  price?: number;
  side: 'buy' | 'sell';
  precision?: number;
}

/** Price in an order book. The side is shown by its colour, and read by screen readers. */
export const PriceCell = memo(({ price, side, precision }: PriceProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const text = price === undefined ? '--' : num(price, { precision, pad: true, subscriptZeros: true });
  const sideName = st(side === 'buy' ? 'order_book_buy' : 'order_book_sell');
  return (
    <Text
      {...(!isBrowser && { accessibilityLabel: `${sideName} ${text}` })}
      maxFontSizeMultiplier={maxFontScale}
      style={[style.figure, style[side]]}
    >
      {isBrowser && <ScreenReaderText>{`${sideName} `}</ScreenReaderText>}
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
    <Text numberOfLines={1} maxFontSizeMultiplier={maxFontScale} style={[style.figure, style.quantity]}>
      {quantity === undefined
        ? '--'
        : shortFormatValue({
            value: quantity,
            // Padded, so that the digits are aligned.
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
