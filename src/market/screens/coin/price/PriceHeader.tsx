import { StyleSheet, View } from 'react-native';
import { NoticesBelow } from '@/component/banner/NoticesBelow';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { IntervalBarHeight } from '@/market/screens/chartSettings/intervals/IntervalBar';
import { DayFigures } from './DayFigures';
import { PriceInfo } from './PriceInfo';

/** Price and key figures of a pair, shown above its chart. */
export const PriceHeader = ({ symbol }: { symbol: ExchangeSymbol }) => (
  <NoticesBelow room={IntervalBarHeight}>
    <View style={styles.header}>
      <PriceInfo symbolInfo={symbol} mode={symbol.options?.futuresMode} />
      <DayFigures symbol={symbol} />
    </View>
  </NoticesBelow>
);

const styles = StyleSheet.create({ header: { paddingHorizontal: 16 } });
