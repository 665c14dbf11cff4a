import { StyleSheet, View } from 'react-native';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useInnovateActivity } from './useInnovateActivity';

/** Banner and sheet of a pair's first promotion. The banner is shown above the price. */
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
