import { useEffect, useEffectEvent } from 'react';
import { useHasLeftRange } from '@/bot/latestPrice';

interface SuggestedRange {
  bottom: string;
  top: string;
}

/** Requests new suggestions when the price leaves the suggested range. Not for custom ranges. */
export const useRefetchOutsideRange = (
  pair: { base: string; quote: string },
  proposed: SuggestedRange | undefined,
  ask?: () => unknown,
) => {
  const hasLeft = useHasLeftRange(pair, proposed);
  const requestAgain = useEffectEvent(() => void ask?.());
  useEffect(() => {
    if (hasLeft) requestAgain();
  }, [hasLeft]);
};
