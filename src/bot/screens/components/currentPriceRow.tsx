import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { LabelledValue } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseTickerForFuturesMode } from '@/market/coinMargined/parseTickerForFuturesMode';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useTicker } from '@/market/ticker/useTicker';

interface Props {
  /** The traded pair. */
  base: string;
  quote: string;
  /** The displayed pair, which differs for coin-margined futures. */
  displayedPair: ExchangeSymbol;
  /** Required for coin-margined pairs, whose price is displayed inverted. */
  mode?: GridFuturesMode;
}

/** Subscribes to the price here, so that the rest of the sheet does not render with it. */
const CurrentPrice = ({ base, quote, displayedPair, mode }: Props) => {
  const num = useNum();
  const style = useStyle(styles);
  const ticker = parseTickerForFuturesMode({ ticker: useTicker({ base, quote }), mode });
  return (
    <Text style={style.price}>
      {ticker?.latest
        ? num(ticker.latest, { ...priceFormat(displayedPair), coin: displayedPair.quoteDisplay })
        : '--'}
    </Text>
  );
};

/** Row with the live price of a pair. */
export const currentPriceRow = (
  { base, quote }: Pick<Props, 'base' | 'quote'>,
  displayedSymbol: ExchangeSymbol,
  mode?: GridFuturesMode,
): LabelledValue => ({
  title: $st('grid_current_price'),
  value: <CurrentPrice {...{ base, quote, displayedPair: displayedSymbol, mode }} />,
});

const styles = createStyles((t) => ({
  price: {
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
