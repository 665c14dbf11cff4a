import { useEffect, useEffectEvent, useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import type { WalletTransaction } from '@/wallet/terms';
import { type DWKind, latestFirst, useAllDWCoinsHistories } from './records';
import { useGrantHistories } from './useGrantHistories';
import { useUsageRewardHistories } from './useUsageRewardHistories';

const period = 5000;

export type HistoryRecord = WalletTransaction & {
  /** A present of the exchange. */
  isActivityPrize?: true;
  /** What the exchange has paid it for. */
  grant?: string;
};

/**
 * All deposits, those that the exchange itself has paid among them, or all withdrawals. They follow the account's stream;
 * as that may fail, they are asked for every five seconds as well while the list is seen and at its top.
 */
export const useDWData = (kind: DWKind) => {
  const { records, isLoading, error, refetch } = useAllDWCoinsHistories(kind);
  const isDeposit = kind === 'deposit';
  const prizes = useUsageRewardHistories(isDeposit);
  const grants = useGrantHistories(isDeposit);
  const isFocused = usePageFocused();
  const isAtTop = useRef(true);
  const tick = useEffectEvent(() => {
    if (isAtTop.current) void refetch();
  });
  useEffect(() => {
    if (!isFocused) return undefined;
    const ticking = setInterval(tick, period);
    return () => clearInterval(ticking);
  }, [isFocused]);
  // Prizes and grants stay in memory while withdrawals are shown, but are no withdrawals.
  const paid = isDeposit ? [prizes, grants] : [];
  const historyList: HistoryRecord[] | undefined =
    records &&
    [...records, ...paid.flatMap<HistoryRecord>((list) => list.records ?? [])].toSorted(latestFirst);
  return {
    historyList,
    mergeLoading: isLoading,
    error: [error, ...paid.map((list) => list.error)].find(Boolean),
    handleRefresh: () => Promise.all([refetch(), ...paid.map((list) => list.refetch())]),
    handleScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      isAtTop.current = nativeEvent.contentOffset.y <= 0;
    },
  };
};
