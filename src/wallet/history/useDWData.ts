import { useEffect, useEffectEvent, useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { type DWKind, isUnderWay, useAllDWCoinsHistories } from '../coins/records';

const period = 5000;

/**
 * All deposits or all withdrawals. They follow the account's stream; while one of them is under way, and the list is at
 * its top, they are asked for every five seconds as well.
 */
export const useDWData = (kind: DWKind) => {
  const { records, isLoading, error, refetch } = useAllDWCoinsHistories(kind);
  const isFocused = usePageFocused();
  const isAtTop = useRef(true);
  const tick = useEffectEvent(() => {
    if (isAtTop.current) void refetch();
  });
  const isAwaited = isFocused && Boolean(records?.some(isUnderWay));
  useEffect(() => {
    if (!isAwaited) return undefined;
    const ticking = setInterval(tick, period);
    return () => clearInterval(ticking);
  }, [isAwaited]);
  return {
    historyList: records,
    mergeLoading: isLoading,
    error,
    handleRefresh: () => void refetch(),
    handleScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      isAtTop.current = nativeEvent.contentOffset.y <= 0;
    },
  };
};
