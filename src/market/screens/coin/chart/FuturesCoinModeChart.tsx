/*
 * Measures its container and gives `PairChart` the height that is left after the interval bar.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { IntervalBarHeight } from '../../chartSettings/intervals/IntervalBar';
import { PairChart } from './PairChart';

/** The chart of a coin-margined perpetual, as high as its place allows. */
export const FuturesCoinModeChart = ({ symbol }: { symbol: ExchangeSymbol }) => {
  // Stays 0 until the first layout. Without the check below, the chart would first mount with a
  // negative height.
  const [height, setHeight] = useState(0);
  return (
    <View style={{ flex: 1 }} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
      {height > 0 && <PairChart symbol={symbol} chartHeight={height - IntervalBarHeight} />}
    </View>
  );
};
