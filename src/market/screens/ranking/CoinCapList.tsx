/*
 * Lists the coins with the largest market capitalization below a header with the value of the
 * whole market. The coins and the market figures come from two separate queries, which are told
 * whether the page is active. The total from the second one is passed to each row, which needs it
 * to work out its coin's share.
 */
import type { FlashListRef } from '@shopify/flash-list';
import { useRef } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { useRestoredScrollOffset } from '@/component/list/useRestoredScrollOffset';
import type { CoinCap } from '@/market/ranking/coinCapRequests';
import useCmcInfo, { cmcInfoKey } from '@/market/ranking/useCmcInfo';
import { coinCaps, useCoinCapListData } from '@/market/ranking/useCoinCapListData';
import { queries } from '@/network/query/queries';
import { CoinRankItem } from './CoinRankItem';
import { MarketValue } from './MarketValue';

const limit = 100;

/**
 * A pull refreshes both queries, so that the header and the rows do not drift apart. The promise
 * settles successfully only when both have.
 */
const refreshCoinCaps = () => Promise.all([coinCaps, cmcInfoKey].map((key) => queries.refresh(key)));

/** Ranking of coins by market capitalization. */
export const CoinCapList = () => {
  const isActive = usePageActive();
  const listRef = useRef<FlashListRef<CoinCap>>(null);
  const info = useCmcInfo(isActive);
  const [loading, fetching, list, updatedAt] = useCoinCapListData(isActive, limit);
  // A missing, unreadable or zero total becomes undefined, so the rows never divide by 0 or NaN
  // and show a share of 0 instead.
  const total = Number(info?.total_market_cap) || undefined;
  const hasCoins = list.length > 0;
  const isRefreshing = fetching && hasCoins;
  // After loading, the list is only empty if it couldn't be loaded. The error message stays during a retry, as it shows the
  // progress itself.
  const stateWhenLoaded = hasCoins ? RefreshState.Idle : RefreshState.Failure;
  return (
    <RefreshFlatList
      listRef={listRef}
      {...useRestoredScrollOffset(listRef)}
      data={list}
      keyExtractor={({ coin }) => coin}
      refreshState={loading || isRefreshing ? RefreshState.HeaderRefreshing : stateWhenLoaded}
      onHeaderRefresh={refreshCoinCaps}
      ListHeaderComponent={<MarketValue info={info} updatedAt={updatedAt} />}
      renderItem={({ item }) => <CoinRankItem item={item} total={total} />}
    />
  );
};
