import { StyleSheet, View } from 'react-native';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { DayStatistics } from './DayStatistics';
import { PriceInfo } from './PriceInfo';

/** Price and key figures of a pair, shown above its chart. */
export const PriceHeader = ({ symbol }: { symbol: ExchangeSymbol }) => (
  <View style={styles.header}>
    <PriceInfo symbolInfo={symbol} mode={symbol.options?.futuresMode} />
    <DayStatistics symbol={symbol} />
  </View>
);

const styles = StyleSheet.create({ header: { paddingHorizontal: 16 } });
