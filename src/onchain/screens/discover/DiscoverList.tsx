/*
 * The discover feed is put together here: a header with the user's wallet, trend cards and an
 * overview, followed by a paged list of trades. The queries for cards, overview and feed run while
 * the page is focused, and one refresh reloads them together with the wallet. The chosen filters
 * go into the feed's request, whereas the period reaches the charts through `ChartPeriodContext`
 * and leaves the request as it is. An offline device gets a message instead of the list.
 */
import { useNetInfo } from '@react-native-community/netinfo';
import { useState } from 'react';
import { View } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { usePagedList } from '@/component/list/usePagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { useQuery } from '@/network/query/useQuery';
import { useWalletAccountInfo } from '@/onchain/ownWallet';
import type { StatisticPeriod } from '@/onchain/records/tokens';
import { refreshWallet } from '@/onchain/refreshWallet';
import { WalletAccountService } from '@/onchain/requests';
import type { SelectedFilters } from '@/onchain/screens/lists/listFilters';
import { tagsIn, tradeFilterIn, tradeFilters } from '@/onchain/screens/lists/tradeFilters';
import { WalletList } from '@/onchain/screens/lists/WalletList';
import { ChartPeriodContext } from '@/onchain/views/trader/WalletDegenCard';
import { FeedHeader } from './FeedHeader';
import { MostProfitKolsCard } from './MostProfitKolsCard';
import { SmartHoldingCardView } from './SmartHoldingCardView';
import { tradeFeed } from './tradeFeed';
import { TrendingCardView } from './TrendingCardView';
import { WalletBalanceInfoCard } from './WalletBalanceInfoCard';
import { WalletDegenOverviewBanner } from './WalletDegenOverviewBanner';
import { WalletDepositedIntroCard } from './WalletDepositedIntroCard';

/** Value of the wallet, or a suggestion to fund it if it is empty. */
const OwnWallet = () => {
  const address = useWalletAccountInfo().data?.address;
  // Depends on the address from the account query and stays disabled until it is known.
  const { data: funding } = useQuery({
    ...WalletAccountService.getWalletDeposited(address ?? ''),
    enabled: address !== undefined,
  });
  // Compares with `false`, as `deposited` is undefined while the query is loading or after it
  // failed. The balance is displayed in these cases, and the suggestion appears only if the wallet
  // is known to be unfunded.
  return address !== undefined && funding?.deposited === false ? (
    <WalletDepositedIntroCard message={funding.intro} template={funding.template} walletAddress={address} />
  ) : (
    <WalletBalanceInfoCard />
  );
};

/** Trends and the latest trades of successful wallets. */
export const DiscoverList = () => {
  const st = useStr();
  // `isConnected` is null until the state of the network is known. Comparing with `false` avoids a
  // short offline message at the start.
  const isOffline = useNetInfo().isConnected === false;
  const enabled = usePageFocused();
  // Empty at first. `FeedHeader` replaces the filters, and the next render builds the feed's
  // request from them.
  const [selectedFilters, setSelectedFilters] = useState<SelectedFilters>({});
  // Period of the charts in the feed.
  const [period, setPeriod] = useState<StatisticPeriod>('1D');
  const cards = useQuery({ ...WalletAccountService.getKolCardsData(), enabled });
  const overview = useQuery({ ...WalletAccountService.getDegenOverviewList(), enabled });
  const feed = usePagedList({
    ...WalletAccountService.getDegenFeedList(tagsIn(selectedFilters), tradeFilterIn(selectedFilters)),
    enabled,
  });
  // This return must stay below the hooks, as React needs the same hooks in each render, online or
  // offline.
  if (isOffline)
    return <EmptyComponent drawing="plug" text={st('onchain_error_offline')} style={{ paddingTop: 96 }} />;

  // The promise resolves when the four parts are done, so pulling down the list refreshes the
  // header as well as the trades.
  const refresh = () => Promise.all([feed.refresh(), cards.refetch(), overview.refetch(), refreshWallet()]);
  // The list waits for the header's data, so that nothing moves while the user reads.
  const isReady = [cards, overview].every(({ data, error }) => Boolean(data) || Boolean(error));
  // A failed query counts as ready, too, so that it can't block the feed. If the cards fail, their
  // three views are left out, and if the overview fails, its banner gets an empty list.
  const header = (
    <View style={{ gap: 24 }}>
      <OwnWallet />
      {cards.data && (
        <>
          <TrendingCardView
            kolTrending={cards.data.kol_trending}
            smartTrending={cards.data.smart_trending}
            hotTrending={cards.data.hot_trending}
            topCoinGain={cards.data.top_coin_gains}
            topCoinLoss={cards.data.top_coin_losses}
          />
          <SmartHoldingCardView tokens={cards.data.smart_holding_7d} />
          <MostProfitKolsCard traders={cards.data.most_profit_kols} />
        </>
      )}
      <WalletDegenOverviewBanner tokens={overview.data ?? []} />
      <FeedHeader
        title={st('trade_wallet_discover')}
        period={period}
        onPeriod={setPeriod}
        filters={tradeFilters}
        chosen={selectedFilters}
        onChoose={setSelectedFilters}
      />
    </View>
  );
  // Until the header is ready, the list gets no feed data and no header, just the refreshing
  // state, even if the trades arrive first.
  return (
    <ChartPeriodContext value={period}>
      <WalletList
        kind={tradeFeed}
        emptyState={st('onchain_search_none')}
        list={isReady ? { ...feed, refresh } : { refreshing: true, refresh }}
        {...(isReady && { header })}
      />
    </ChartPeriodContext>
  );
};
