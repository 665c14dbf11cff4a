/*
 * Builds the grid of 24-hour figures of a pair. `useDayFigures` turns the live ticker into cells
 * of title and formatted text, and `DayStatistics` picks by market kind which of two small
 * components puts them into a `FigureGrid`. Any kind other than spot, so also a coin-margined
 * pair, gets the perpetual figures appended.
 */
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { FigureGrid, type GridValue } from '@/component/row/FigureGrid';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { marketKindOf } from '@/market/views/pair/marketKinds';
import { usePerpetualFigures } from './usePerpetualFigures';

/** High, low and volume of the last 24 hours. */
const useDayFigures = (symbol: ExchangeSymbol): GridValue[] => {
  const st = useStr();
  const num = useNum();
  const ticker = useDisplayedTicker(symbol);
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  // Only a missing value becomes '--'. A price of 0 is still formatted as a number.
  const price = (value?: number | string) =>
    value === undefined ? '--' : num(value, priceFormat(displayedPair));
  const volume = (value?: number | string) =>
    value === undefined ? '--' : num(value, { short: true, pad: true });
  return [
    { title: st('coin_day_high'), value: price(ticker?.high) },
    { title: st('coin_day_low'), value: price(ticker?.low) },
    {
      title: st('sf_24vol'),
      value: `${volume(ticker?.quoteVol)} ${displayedPair.quoteDisplay}`,
      secondLine: `${volume(ticker?.baseVol)} ${displayedPair.baseDisplay}`,
    },
  ];
};

const SpotFigures = ({ symbol }: { symbol: ExchangeSymbol }) => (
  <FigureGrid figures={useDayFigures(symbol)} />
);

const PerpetualFigures = ({ symbol }: { symbol: ExchangeSymbol }) => (
  <FigureGrid figures={[...useDayFigures(symbol), ...usePerpetualFigures(symbol)]} />
);

/** Key figures of a pair's last 24 hours, and for perpetuals also mark price, index price and funding rate. */
export const DayStatistics = ({ symbol }: { symbol: ExchangeSymbol }) => {
  // Chooses between two components rather than calling `usePerpetualFigures` conditionally: hooks
  // must run in the same order on each render. If the kind changes, React mounts the other
  // component with its own hook state.
  const Figures = marketKindOf(symbol) === 'spot' ? SpotFigures : PerpetualFigures;
  return (
    <View style={{ paddingBottom: 8 }}>
      <Figures symbol={symbol} />
    </View>
  );
};
