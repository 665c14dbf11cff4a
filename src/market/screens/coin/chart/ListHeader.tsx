/*
 * Passes one pair to both the price header and the chart. `chartHeight` excludes the interval bar,
 * which `PairChart` adds to it.
 */
import { View } from 'react-native';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceHeader } from '../price/PriceHeader';
import { PairChart } from './PairChart';

interface Props {
  symbolInfo: ExchangeSymbol;
  chartHeight: number;
}

/** The price of a pair above its chart. */
export const ListHeader = ({ symbolInfo, chartHeight }: Props) => (
  <View>
    <PriceHeader symbol={symbolInfo} />
    <PairChart symbol={symbolInfo} chartHeight={chartHeight} />
  </View>
);
