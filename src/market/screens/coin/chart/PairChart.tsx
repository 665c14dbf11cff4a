import { View } from 'react-native';
import { useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useSlice } from '@/base/store/useSlice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { VelkorKlineView } from '../../../views/chart/VelkorKlineView';
import { klineInterval } from '../../chartSettings/intervals/chosenInterval';
import { IntervalBar, IntervalBarHeight } from '../../chartSettings/intervals/IntervalBar';
import { ChartSettingButton } from '../../chartSettings/sheet/ChartSettingButton';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { PriceHeader } from '../price/PriceHeader';

interface Props {
  symbol: ExchangeSymbol;
  /** Of the candles, without the intervals above them. */
  chartHeight: number;
}

/** A pair's candles below their intervals, with the way to the chart's settings. */
export const PairChart = ({ symbol, chartHeight }: Props) => {
  const { base, quote, options } = symbol;
  const { precision } = useSymbolForFuturesMode(symbol, options?.futuresMode);
  return (
    <View>
      <IntervalBar>
        <ChartSettingButton symbol={symbol} />
      </IntervalBar>
      <View style={{ height: chartHeight }}>
        <VelkorKlineView
          exchange={getDefaultExchange()}
          base={base}
          quote={quote}
          precision={precision}
          interval={useSlice(klineInterval)}
          isInverted={SymbolUtils.isFuturesCMSymbol(symbol)}
          isActive={usePageActive()}
        />
      </View>
    </View>
  );
};

interface ListHeaderProps {
  symbolInfo: ExchangeSymbol;
  chartHeight: number;
}

/** The price of a pair above its chart. */
export const ListHeader = ({ symbolInfo, chartHeight }: ListHeaderProps) => (
  <View>
    <PriceHeader symbol={symbolInfo} />
    <PairChart symbol={symbolInfo} chartHeight={chartHeight} />
  </View>
);

/** The chart of a coin-margined perpetual, as high as its place allows. */
export const FuturesCoinModeChart = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const [height, setHeight] = useState(0);
  return (
    <View style={{ flex: 1 }} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
      {height > 0 && <PairChart symbol={symbol} chartHeight={height - IntervalBarHeight} />}
    </View>
  );
};
