import { useEffect, useEffectEvent } from 'react';
import { useHasLeftRange } from '@/market/ticker/latestPrice';

interface SuggestedRange {
  bottom: string;
  top: string;
}

/** Requests new suggestions when the price leaves the suggested range. Pass no range while the user enters a custom one. */
export const useRefetchOutsideRange = (
  pair: { base: string; quote: string },
  suggestedRange: SuggestedRange | undefined,
  refetch?: () => unknown,
) => {
  const hasLeft = useHasLeftRange(pair, suggestedRange);
  const requestAgain = useEffectEvent(() => void refetch?.());
  useEffect(() => {
    if (hasLeft) requestAgain();
  }, [hasLeft]);
};
