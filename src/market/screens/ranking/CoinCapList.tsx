import type { FlashListRef } from '@shopify/flash-list';
import { useRef, useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { useKeptOffset } from '@/component/list/useKeptOffset';
import type { CoinCap } from '@/market/ranking/coinCapRequests';
import useCmcInfo from '@/market/ranking/useCmcInfo';
import { useCoinCapListData } from '@/market/ranking/useCoinCapListData';
import { CoinRankItem } from './CoinRankItem';
import { MarketValue } from './MarketValue';

const limit = 100;

/** The coins in the order of what all their pieces are worth. */
export const CoinCapList = () => {
  const [isPaused, setPaused] = useState(false);
  const isShown = usePageActive();
  const isActive = isShown && !isPaused;
  const listRef = useRef<FlashListRef<CoinCap>>(null);
  const info = useCmcInfo(isActive);
  const [loading, fetching, list, valuedAt] = useCoinCapListData(isActive, limit);
  const total = Number(info?.total_market_cap) || undefined;
  const idle = list.length ? RefreshState.Idle : RefreshState.Failure;
  return (
    <RefreshFlatList
      listRef={listRef}
      {...useKeptOffset(listRef)}
      data={list}
      keyExtractor={({ coin }) => coin}
      refreshState={loading || fetching || isPaused ? RefreshState.HeaderRefreshing : idle}
      onHeaderRefresh={() => {
        setPaused(true);
        setTimeout(() => setPaused(false));
      }}
      ListHeaderComponent={<MarketValue info={info} valuedAt={valuedAt} />}
      renderItem={({ item }) => <CoinRankItem item={item} total={total} />}
    />
  );
};
