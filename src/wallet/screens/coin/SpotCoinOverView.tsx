import { ScrollView } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { useLocale, useStr } from '@/base/texts/translate';
import { TapGuard } from '@/component/button/TapGuard';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useBalancesStale } from '@/wallet/balances/fullBalance';
import {
  type BalanceSectionList,
  leverageConvert,
  spotRowOf,
  useBalancesFullSectionList,
} from '@/wallet/balances/sections';
import { BalancesNotice } from '@/wallet/views/BalancesNotice';
import { CoinCost } from './CoinCost';
import { CoinHandleView } from './CoinHandleView';
import { CoinTrade } from './CoinTrade';
import { SpotCoinHeaderView } from './SpotCoinHeaderView';

interface Props {
  coin: string;
  detail?: BalanceSectionList;
}

const Coin = ({ coin, detail }: Props) => {
  const { bottom } = useSafeAreaInsets();
  const row = spotRowOf(detail, coin);
  const price = detail?.prices[row?.coin ?? coin];
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
      <BalancesNotice isKnown={Boolean(detail)} style={{ marginHorizontal: 16, marginTop: 8 }} />
      <TapGuard place={String(useBalancesStale())}>
        <SpotCoinHeaderView coin={coin} row={row} isKnown={Boolean(detail?.isKnown('spot'))} price={price} />
        {row && <CoinCost coin={coin} row={row} price={price?.price_in_usd} />}
        <CoinHandleView coin={coin} />
        <CoinTrade coin={coin} />
      </TapGuard>
    </ScrollView>
  );
};

/** One coin of the spot account: how much there is of it, and what can be done with it. */
export default function SpotCoinOverView() {
  const st = useStr();
  const { coin = 'BTC' } = useParams('SpotCoinOverView') ?? {};
  const detail = useBalancesFullSectionList(useLocale(), usePageActive());
  // The name can come with a link from anybody.
  const isNamed = Boolean(detail?.prices[coin] ?? spotRowOf(detail, coin));
  // Nothing while nobody can say.
  const isCoin = isNamed || (detail?.isKnown('spot') ? false : undefined);
  return (
    <SignedInPage title={isCoin ? SymbolDataProvider.getCoinDisplay(leverageConvert(coin)) : ''}>
      {isCoin === false ? (
        <EmptyComponent drawing="coins" text={st('coin_holding_unknown')} style={{ paddingTop: 96 }} />
      ) : (
        <Coin coin={coin} detail={detail} />
      )}
    </SignedInPage>
  );
}
