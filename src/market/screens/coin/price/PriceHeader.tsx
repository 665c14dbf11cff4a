import { StyleSheet, View } from 'react-native';
import { VisibleWithNotices } from '@/component/banner/VisibleWithNotices';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { IntervalBarHeight } from '@/market/screens/chartSettings/intervals/IntervalBar';
import { DayStatistics } from './DayStatistics';
import { PriceInfo } from './PriceInfo';

/** Price and key figures of a pair, shown above its chart. Notices cover neither these nor the intervals below them. */
export const PriceHeader = ({ symbol }: { symbol: ExchangeSymbol }) => (
  <VisibleWithNotices room={IntervalBarHeight}>
    <View style={styles.header}>
      <PriceInfo symbolInfo={symbol} mode={symbol.options?.futuresMode} />
      <DayStatistics symbol={symbol} />
    </View>
  </VisibleWithNotices>
);

const styles = StyleSheet.create({ header: { paddingHorizontal: 16 } });
