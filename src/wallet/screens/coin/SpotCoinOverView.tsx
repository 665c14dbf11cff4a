import { ScrollView } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { useLocale, useStr } from '@/base/texts/translate';
import { TapGuard } from '@/component/button/TapGuard';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { useTicker } from '@/market/ticker/useTicker';
import { leverageConvert as nameInPairsOf } from '@/wallet/balances/displayRows';
import { useBalancesStale } from '@/wallet/balances/fullBalance';
import { type BalanceSectionList, spotRowOf, useBalancesFullSectionList } from '@/wallet/balances/sections';
import { BalancesNotice } from '@/wallet/views/BalancesNotice';
import { CoinCost } from './CoinCost';
import { CoinHandleView } from './CoinHandleView';
import { CoinTrade } from './CoinTrade';
import { SpotCoinHeaderView } from './SpotCoinHeaderView';

interface Props {
  coin: string;
  balances?: BalanceSectionList;
}

const Coin = ({ coin, balances }: Props) => {
  const { bottom } = useSafeAreaInsets();
  const row = spotRowOf(balances, coin);
  // Leveraged tokens have two names: BTC3L in balances and prices, BTC3P in pairs.
  const balancePrice = balances?.prices[row?.coin ?? coin];
  // The balances can omit prices of coins that the user doesn't have.
  const isActive = usePageActive() && balances !== undefined && !balancePrice;
  const ticker = useTicker({ base: nameInPairsOf(coin), quote: 'USDT', isActive });
  const price =
    balancePrice ??
    (ticker && {
      full_name: ticker.fullName,
      price_in_usd: ticker.fiat,
      change_24h_in_usd: ticker.ntChangePercent,
    });
  // If all coins are loaded, a missing row means a balance of 0.
  const isBalanceKnown = row !== undefined || balances?.isSpotComplete === true;
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
      <BalancesNotice isKnown={Boolean(balances)} style={{ marginHorizontal: 16, marginTop: 8 }} />
      <TapGuard
        // When the notice above appears, it moves the buttons, which then ignore taps for a moment.
        positionKey={String(useBalancesStale())}
      >
        <SpotCoinHeaderView coin={coin} row={row} isKnown={isBalanceKnown} price={price} />
        {row && <CoinCost coin={coin} row={row} price={price?.price_in_usd} />}
        <CoinHandleView coin={coin} />
        <CoinTrade coin={coin} />
      </TapGuard>
    </ScrollView>
  );
};

/** Page of a coin in the spot account: balance, cost and actions. */
export default function SpotCoinOverView() {
  const st = useStr();
  const { coin = 'BTC' } = useParams('SpotCoinOverView') ?? {};
  const balances = useBalancesFullSectionList(useLocale(), usePageActive());
  const { allSymbols } = useSymbolAll();
  const nameInPairs = nameInPairsOf(coin);
  // The coin can come from a link, so its name is shown only if it exists. Balances may only contain coins that the user has.
  const isCoinFound =
    Boolean(balances?.prices[coin] ?? spotRowOf(balances, coin)) ||
    allSymbols.some(({ base, quote }) => base === nameInPairs || quote === nameInPairs);
  const areAllCoinsLoaded = balances?.isSpotComplete === true && allSymbols.length > 0;
  return (
    <SignedInPage title={isCoinFound ? SymbolDataProvider.getCoinDisplay(nameInPairs) : ''}>
      {!isCoinFound && areAllCoinsLoaded ? (
        <EmptyComponent drawing="coins" text={st('coin_holding_unknown')} style={{ paddingTop: 96 }} />
      ) : (
        <Coin coin={coin} balances={balances} />
      )}
    </SignedInPage>
  );
}
