import { useEffect, useEffectEvent } from 'react';
import { useHasLeft } from '@/bot/latestPrice';

interface Proposed {
  bottom: string;
  top: string;
}

/** Asks for proposals anew once the price has left the proposed range; never for a range of the user's own. */
export const useAskAnew = (
  pair: { base: string; quote: string },
  proposed: Proposed | undefined,
  ask?: () => unknown,
) => {
  const hasLeft = useHasLeft(pair, proposed);
  const askAnew = useEffectEvent(() => void ask?.());
  useEffect(() => {
    if (hasLeft) askAnew();
  }, [hasLeft]);
};
