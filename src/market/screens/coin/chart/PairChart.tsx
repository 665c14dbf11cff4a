import { View } from 'react-native';
import { useState } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useSlice } from '@/base/store/useSlice';
import { lazyView } from '@/component/view/lazyView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { idleCallback } from '@/market/quotation/platform/idleCallback';
import { type PriceMarks, VelkorKlineView } from '../../../views/chart/VelkorKlineView';
import { klineInterval } from '../../chartSettings/intervals/chosenInterval';
import { IntervalBar, IntervalBarHeight } from '../../chartSettings/intervals/IntervalBar';
import { ChartSettingButton } from '../../chartSettings/sheet/ChartSettingButton';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { PriceHeader } from '../price/PriceHeader';

/** The page stands before anything of the user's is asked for. */
const { View: OwnMarks } = lazyView(
  async () => {
    await new Promise<void>((begin) => void idleCallback(begin));
    return (await import('./own/OwnMarks')).OwnMarks;
  },
  { name: 'ownMarks' },
);

interface Props {
  symbol: ExchangeSymbol;
  /** Of the candles, without the intervals above them. */
  chartHeight: number;
  /** Shows what the user has in a futures pair. In a spot pair it is always shown. */
  hasPositions?: boolean;
}

/** A pair's candles below their intervals, with what the user has in it and the way to the chart's settings. */
export const PairChart = ({ symbol, chartHeight, hasPositions = true }: Props) => {
  const { base, quote, options, isSpot = true } = symbol;
  const { precision } = useSymbolForFuturesMode(symbol, options?.futuresMode);
  const [marks, setMarks] = useState<PriceMarks>({});
  const isMarked = useIsLogin() && (isSpot || hasPositions);
  return (
    <View>
      <IntervalBar>
        <ChartSettingButton symbol={symbol} />
      </IntervalBar>
      <View style={{ height: chartHeight }}>
        {isMarked && <OwnMarks key={symbol.symbol} symbol={symbol} onChange={setMarks} />}
        <VelkorKlineView
          {...marks}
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
    <PairChart symbol={symbolInfo} chartHeight={chartHeight} hasPositions={false} />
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
