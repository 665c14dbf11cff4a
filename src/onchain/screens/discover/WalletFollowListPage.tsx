/*
 * Lists the trades of followed wallets, with a header for filters and for the period of the
 * charts. Chosen filters are turned into a request filter, which selects the trades that are
 * loaded. The period takes another path: it reaches the cards through a context and doesn't affect
 * the request.
 */
import { useState } from 'react';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { usePagedList } from '@/component/list/usePagedList';
import type { StatisticPeriod } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import type { SelectedFilters } from '@/onchain/screens/lists/listFilters';
import { followedTradeFilters, tradeFilterIn } from '@/onchain/screens/lists/tradeFilters';
import { WalletList } from '@/onchain/screens/lists/WalletList';
import { ChartPeriodContext } from '@/onchain/views/trader/WalletDegenCard';
import { FeedHeader } from './FeedHeader';
import { tradeFeed } from './tradeFeed';

/** Trades of the wallets that the user follows. */
export default function WalletFollowListPage() {
  const st = useStr();
  const [selectedFilters, setSelectedFilters] = useState<SelectedFilters>({});
  // Only for the charts on the cards. Trades of all times are listed.
  const [period, setPeriod] = useState<StatisticPeriod>('1D');
  // The state keeps the choices as the header needs them, and this derives what the request needs.
  // Both the request and the text for an empty list use the derived form.
  const filter = tradeFilterIn(selectedFilters);
  const list = usePagedList({
    ...WalletAccountService.getDegenFollowFeedList(filter),
    // Reloads when the user returns to the page.
    enabled: usePageFocused(),
  });
  // Tells two reasons for an empty list apart. With a filter, the user is told that nothing was
  // found. Without one, there are no trades to show at all, so the page offers to find wallets.
  const isNarrowed = Object.keys(filter).length > 0;
  return (
    <ChartPeriodContext value={period}>
      <WalletList
        kind={tradeFeed}
        list={list}
        header={
          <FeedHeader
            period={period}
            onPeriod={setPeriod}
            filters={followedTradeFilters}
            chosen={selectedFilters}
            onChoose={setSelectedFilters}
          />
        }
        emptyState={
          isNarrowed
            ? st('onchain_search_none')
            : {
                drawing: 'sheet',
                text: st('future_no_data'),
                buttonText: st('onchain_people_find'),
                // Opens the market at its top wallets, where the user can find someone to follow.
                onPress: () =>
                  navigate('TrelmMain', { screen: 'trelm_market', params: { naviTab: 'topWallets' } }),
              }
        }
      />
    </ChartPeriodContext>
  );
}
