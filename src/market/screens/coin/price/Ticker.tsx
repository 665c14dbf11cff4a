import { type StyleProp, Text, type TextStyle } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { useShownTicker } from '@/market/ticker/useShownTicker';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';

interface Props {
  symbol: ExchangeSymbol;
  mode?: GridFuturesMode;
  /** The pair is about to change: the price of the last one says nothing any more. */
  isLoading?: boolean;
  style?: StyleProp<TextStyle>;
}

/** The live price of a pair. */
export const Ticker = ({ symbol, mode, isLoading = false, style }: Props) => {
  const own = useStyle(styles);
  const { $num } = useTranslators();
  const latest = useShownTicker(symbol, mode)?.latest;
  const shown = useSymbolForFuturesMode(symbol, mode);
  const isKnown = !isLoading && latest !== undefined && Number.isFinite(latest);
  // Digits that roll can't be read while they do.
  return (
    <Text style={[own.price, style]}>
      {isKnown ? $num(latest, { precision: shown.precision, pad: true, subscriptZeros: true }) : '--'}
    </Text>
  );
};

const styles = createStyles((t) => ({
  price: {
    fontSize: 28,
    lineHeight: 36,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
