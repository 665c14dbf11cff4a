import { StyleSheet, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { Page } from '@/component/page/Page';
import { PairLoadingOrMissing } from '@/market/screens/coin/PairLoadingOrMissing';
import { usePairOfPage } from '@/market/screens/coin/usePairOfPage';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { FundingRateView } from './FundingRateView';

/** Page about funding, with the next funding rate of a perpetual. */
export default function FundingRatePage() {
  const st = useStr();
  // `initFutures` has the figures of the previous page, which are shown while loading.
  const params = useParams('FundingRatePage');
  const symbol = usePairOfPage(params);
  if (!symbol) return <PairLoadingOrMissing pairKey={params?.pair ?? ''} />;
  return (
    <Page title={`${st('order_book_funding')} · ${displayNameOf(symbol)}`}>
      <View style={styles.content}>
        <FundingRateView symbol={symbol} initFutures={params?.initFutures} mode="page" />
      </View>
    </Page>
  );
}

const styles = StyleSheet.create({ content: { paddingHorizontal: 16 } });
