import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Param } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseTickerForFuturesMode } from '@/market/coinMargined/parseTickerForFuturesMode';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useTicker } from '@/market/ticker/useTicker';

interface Props {
  /** The pair that is traded. */
  base: string;
  quote: string;
  /** The pair that is shown. */
  shown: ExchangeSymbol;
  mode?: GridFuturesMode;
}

/** Follows the price; nothing else of a sheet is drawn anew for it. */
const CurrentPrice = ({ base, quote, shown, mode }: Props) => {
  const num = useNum();
  const style = useStyle(styles);
  const ticker = parseTickerForFuturesMode({ ticker: useTicker({ base, quote }), mode });
  return (
    <Text style={style.price}>
      {ticker?.latest ? num(ticker.latest, { ...priceFormat(shown), coin: shown.quoteDisplay }) : '--'}
    </Text>
  );
};

/** The row of a sheet that follows the price of a pair. */
export const currentPriceRow = (
  { base, quote }: Pick<Props, 'base' | 'quote'>,
  shown: ExchangeSymbol,
  mode?: GridFuturesMode,
): Param => ({
  title: $st('grid_current_price'),
  value: <CurrentPrice {...{ base, quote, shown, mode }} />,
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
