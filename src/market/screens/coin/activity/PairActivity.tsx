import { StyleSheet, View } from 'react-native';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useInnovateActivity } from './useInnovateActivity';

/** What the exchange does for a pair, above its price. */
export const PairActivity = ({ symbol: { base, quote } }: { symbol: ExchangeSymbol }) => {
  const activity = useInnovateActivity(base, quote, 'top');
  return (
    <View style={styles.place}>
      {activity.renderInnovateActivityBanner()}
      {activity.renderInnovateActivityModal()}
    </View>
  );
};

const styles = StyleSheet.create({ place: { paddingHorizontal: 16 } });
