import { StyleSheet, View } from 'react-native';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useInnovateActivity } from './useInnovateActivity';

/** Promotions for a pair, shown above its price. */
export const PairActivity = ({ symbol: { base, quote } }: { symbol: ExchangeSymbol }) => {
  const activity = useInnovateActivity(base, quote, 'top');
  return (
    <View style={styles.container}>
      {activity.renderInnovateActivityBanner()}
      {activity.renderInnovateActivityModal()}
    </View>
  );
};

const styles = StyleSheet.create({ container: { paddingHorizontal: 16 } });
