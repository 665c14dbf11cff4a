/*
 * Shows a short list of announced and new coins on the home page, with a title that opens the full
 * list. One query result drives the whole section: placeholders while loading, a retry button
 * after a failure without coins, otherwise the rows. Fetching and the rows' live figures both
 * depend on whether the page is active.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SectionTitle } from '@/component/layout/SectionTitle';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { useHomeNewCoinList } from '@/market/listing/newCoins';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { CoinListItem, rowHeight } from './CoinListItem';

const rowCount = 4;
/** Announced coins are limited, as most rows should be tradable. */
const maxAnnounced = 2;

const report = (event: string) => getTradeDependencyInstance().report(event);

/** Section of the home page with new and announced coins. */
export default function HomeNewCoins() {
  const st = useStr();
  const isLive = usePageActive();
  const list = useHomeNewCoinList(isLive);
  // With three announced and ten listed coins, this gives two of each. Without announced coins,
  // all four rows are listed ones.
  const coins = [...list.coming.slice(0, maxAnnounced), ...list.listed].slice(0, rowCount);
  const hasCoins = coins.length > 0;
  const { isLoading, error } = list;
  // The dependencies are booleans, so a refetch that only changes the coins doesn't report again.
  useEffect(() => {
    if (hasCoins || isLoading) report('homepage_new_listing_expose');
  }, [hasCoins, isLoading]);
  // An empty result hides the section, but an error keeps it for the retry button. The hooks must
  // stay above this return.
  if (!hasCoins && !isLoading && !error) return null;
  return (
    <View>
      <SectionTitle
        title={st('home_new_coin')}
        onPress={() => {
          report('homepage_new_listing_more_click');
          navigate('NewCoinList');
        }}
      />
      {isLoading && <SkeletonRows count={rowCount} rowHeight={rowHeight} />}
      {!isLoading && !hasCoins && (
        <View style={{ height: rowCount * rowHeight, justifyContent: 'center' }}>
          <LoadErrorButton onRetry={() => void list.refetch()} />
        </View>
      )}
      {!isLoading &&
        coins.map((coin) => <CoinListItem key={`${coin.base}/${coin.quote}`} coin={coin} isLive={isLive} />)}
    </View>
  );
}
