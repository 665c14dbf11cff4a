import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { type Equity, EquityType } from '@/card/terms';
import { useCardBalance, useCards } from '@/card/useCards';
import { useEquityMap } from './useEquityMap';

/** The possible action on a benefit. `points` are the user's credits. Undefined while loading, or with too few credits. */
export const actionFor = (
  equity: Equity | undefined,
  points: number | undefined,
): 'redeem' | 'use' | undefined => {
  if (!equity) return undefined;
  // Already redeemed.
  if (equity.cur_exchange_times > 0) return 'use';
  return points !== undefined && points >= equity.need_points ? 'redeem' : undefined;
};

/** The lounge pass, and the credits of the user's VIP card, with which it is redeemed. */
export const useLoungePass = () => {
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  const { cards } = useCards();
  const card = cards?.find(
    ({ card_type, is_owner, status }) => card_type === 'VIP' && is_owner && status !== 'CANCELLED',
  );
  const points = useCardBalance(card).balance?.points;
  const { equity, isFailed, refresh } = useEquityMap({ equityType: EquityType.PRIORITY_PASS });
  return {
    /** False until the sign-in status is known. */
    isGuest: isInitialized && !userId,
    equity,
    points,
    action: actionFor(equity, points),
    /** Whether the user has a VIP card. Undefined while loading. */
    isMember: cards && Boolean(card),
    retry: isFailed ? () => void refresh() : undefined,
  };
};
