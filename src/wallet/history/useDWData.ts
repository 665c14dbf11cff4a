import { useEffect, useEffectEvent, useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { useQuery } from '@/network/query/useQuery';
import type { CardOrder } from '@/wallet/cardPurchase/cardService';
import { type Receiver, storedReceivers } from '@/wallet/withdrawal/receivers';
import { compareByTime, type DWKind, useAllDWCoinsHistories } from './records';
import type { WalletTransaction } from './transaction';
import { useCardPurchaseHistories } from './useCardPurchaseHistories';
import { useGrantHistories } from './useGrantHistories';
import { useUsageRewardHistories } from './useUsageRewardHistories';

const pollInterval = 5000;

export type HistoryRecord = WalletTransaction & {
  /** A prize from the exchange. */
  isActivityPrize?: true;
  /** Reason of a payment by the exchange. */
  grant?: string;
  /** Order by which the coins were bought by card. */
  purchase?: CardOrder;
  /** User to whom the coins were sent. `undefined` if they were sent on another device. */
  receiver?: Receiver;
};

/**
 * All withdrawals, or all deposits including payments by the exchange and card purchases. Updated by the stream and, in case
 * that fails, every five seconds while the top of the list is visible.
 */
export const useDWData = (kind: DWKind) => {
  const { records, isLoading, error, refetch } = useAllDWCoinsHistories(kind);
  const isDeposit = kind === 'deposit';
  const prizes = useUsageRewardHistories(isDeposit);
  const grants = useGrantHistories(isDeposit);
  const purchases = useCardPurchaseHistories(isDeposit);
  const { data: receivers } = useQuery(storedReceivers);
  const isFocused = usePageFocused();
  const isAtTop = useRef(true);
  const tick = useEffectEvent(() => {
    if (isAtTop.current) void refetch();
  });
  useEffect(() => {
    if (!isFocused) return undefined;
    const timer = setInterval(tick, pollInterval);
    return () => clearInterval(timer);
  }, [isFocused]);
  // Hidden for withdrawals, where these queries are disabled but still return cached records.
  const otherDeposits = isDeposit ? [prizes, grants, purchases] : [];
  const historyList: HistoryRecord[] | undefined =
    records &&
    [
      ...records.map((record) => ({ ...record, receiver: receivers?.[record.id] })),
      ...otherDeposits.flatMap<HistoryRecord>((list) => list.records ?? []),
    ].toSorted(compareByTime);
  return {
    historyList,
    mergeLoading: isLoading,
    error: [error, ...otherDeposits.map((list) => list.error)].find(Boolean),
    handleRefresh: () => Promise.all([refetch(), ...otherDeposits.map((list) => list.refetch())]),
    handleScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      isAtTop.current = nativeEvent.contentOffset.y <= 0;
    },
  };
};
