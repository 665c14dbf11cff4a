import { useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { useCustomAssets } from '@/futures/account/futuresAccount';
import { getPositionMarginRate } from '@/futures/account/marginRate';
import { profitTotals, willHiddenTodayPnl } from '@/futures/records/profitTotals';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import type { SortMethod } from '@/market/selection/sorting';
import { useQuery } from '@/network/query/useQuery';
import { hasRealFunds } from './hasRealFunds';
import { sortByProfit } from './positionOrder';

/** `unknown`: in the original order. */
const nextSorting: Record<SortMethod, SortMethod> = { unknown: 'desc', desc: 'asc', asc: 'unknown' };

/** Data of the futures account for the assets page. */
export const useFuturesAssets = () => {
  const isActive = usePageActive();
  const asset = useCustomAssets(isActive);
  const { symbolMap } = useSymbolDataV2();
  const [sorting, setSorting] = useState<SortMethod>('unknown');
  /** Profits in US dollars. */
  const totals = useQuery({ ...profitTotals, enabled: isActive, refetchInterval: 15_000 }).data;
  const quoteOf = (symbol: string) => symbolMap.get(symbol)?.quote;
  const sorted = (list: NonNullable<typeof asset>['positions'] = []) => sortByProfit(list, quoteOf, sorting);
  const coins = asset?.balances.map(({ coin }) => coin) ?? [];
  return {
    isActive,
    isLoading: asset === undefined,
    /** Only valid once loaded. */
    isEmpty: !asset?.hasPositions && !hasRealFunds(asset),
    positions: [...sorted(asset?.positions), ...sorted(asset?.virtualPositions)],
    /** Only coins that are margin of cross positions. */
    marginRates: asset
      ? getPositionMarginRate(coins, asset).rows.filter(({ totalMargin }) => Number(totalMargin) !== 0)
      : [],
    /** Balance in the demo currency. */
    practiceMoney: asset?.balances.find(({ coin }) => isVirtualSymbol(coin))?.assets,
    /** Undefined while loading, and in the first hour of a day, when the server still calculates it. */
    todayPnl: willHiddenTodayPnl() ? undefined : totals?.today,
    sorting,
    sort: () => setSorting(nextSorting[sorting]),
  };
};
