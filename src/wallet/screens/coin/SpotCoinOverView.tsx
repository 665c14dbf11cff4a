import { ScrollView } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { useLocale } from '@/base/texts/translate';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { leverageConvert, spotRowOf, useBalancesFullSectionList } from '../../balances/sections';
import { BalancesNotice } from '../../views/BalancesNotice';
import { CoinCost } from './CoinCost';
import { CoinHandleView } from './CoinHandleView';
import { CoinTrade } from './CoinTrade';
import { SpotCoinHeaderView } from './SpotCoinHeaderView';

const Coin = ({ coin }: { coin: string }) => {
  const { bottom } = useSafeAreaInsets();
  const detail = useBalancesFullSectionList(useLocale(), usePageActive());
  const row = spotRowOf(detail, coin);
  const price = detail?.prices[row?.coin ?? coin];
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
      <BalancesNotice isKnown={Boolean(detail)} style={{ marginHorizontal: 16, marginTop: 8 }} />
      <SpotCoinHeaderView coin={coin} row={row} isKnown={Boolean(detail)} price={price} />
      {row && <CoinCost coin={coin} row={row} price={price?.price_in_usd} />}
      <CoinHandleView coin={coin} />
      <CoinTrade coin={coin} />
    </ScrollView>
  );
};

/** One coin of the spot account: how much there is of it, and what can be done with it. */
export default function SpotCoinOverView() {
  const { coin = 'BTC' } = useParams('SpotCoinOverView') ?? {};
  return (
    <SignedInPage title={SymbolDataProvider.getCoinDisplay(leverageConvert(coin))}>
      <Coin coin={coin} />
    </SignedInPage>
  );
}
