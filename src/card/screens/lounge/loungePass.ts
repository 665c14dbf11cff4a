import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { type Equity, EquityType } from '@/card/benefitTerms';
import { useCardBalance, useCards } from '@/card/useCards';
import { useEquityMap } from './useEquityMap';

/** What the user can do with a benefit. Undefined while loading, or with too few credits. */
export const actionFor = (
  benefit: Equity | undefined,
  credits: number | undefined,
): 'redeem' | 'showCode' | undefined => {
  if (!benefit) return undefined;
  const isRedeemed = benefit.cur_exchange_times > 0;
  if (isRedeemed) return 'showCode';
  return credits !== undefined && credits >= benefit.need_points ? 'redeem' : undefined;
};

/** The lounge pass, and the credits of the user's VIP card, with which it is redeemed. */
export const useLoungePass = () => {
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  const { cards } = useCards();
  const card = cards?.find(
    ({ card_type, is_owner, status }) => card_type === 'VIP' && is_owner && status !== 'CANCELLED',
  );
  const credits = useCardBalance(card).balance?.points;
  const { equity: pass, isFailed, refresh } = useEquityMap({ equityType: EquityType.PRIORITY_PASS });
  return {
    /** False until the sign-in status is known. */
    isGuest: isInitialized && !userId,
    pass,
    credits,
    action: actionFor(pass, credits),
    /** Undefined while loading. */
    hasVipCard: cards && Boolean(card),
    retry: isFailed ? () => void refresh() : undefined,
  };
};
