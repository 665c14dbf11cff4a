import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useSlice } from '@/base/store/useSlice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { VelkorKlineView } from '../../../views/chart/VelkorKlineView';
import { klineInterval } from '../../chartSettings/intervals/chosenInterval';
import { IntervalBar } from '../../chartSettings/intervals/IntervalBar';
import { ChartSettingButton } from '../../chartSettings/sheet/ChartSettingButton';
import { useSymbolForFuturesMode } from '../../../views/mode/useSymbolForFuturesMode';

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
