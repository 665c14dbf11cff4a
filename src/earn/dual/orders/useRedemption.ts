import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { useSettledText } from '@/change/useSettledValue';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { second } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { formatExpireTime, isOrderEarlyRedeemable } from './earlyRedemption';
import { orderLockKey } from './orderLockKey';
import type { DualOrderRecord } from './orderTerms';
import { redeemEarly } from './redeemEarly';
import { getRedeemInfo } from './redeemInfo';

/**
 * Payout of redeeming an investment early, also for the current round of a bot. `info` is undefined while loading, and when the
 * investment can't be redeemed. `lockKey` is that of the change that redeems the investment.
 */
export const useRedemption = (order: DualOrderRecord, lockKey: string) => {
  const st = useStr();
  const { client_dual_id, expire_time } = order;
  // Redemption ends an hour before the investment does, which can happen while this is open.
  useMinuteTick();
  const isRedeemable = isOrderEarlyRedeemable(order);
  const isBusy = useBusy(lockKey);
  // A redemption that was sent in time can still succeed.
  const isUnavailable = !isRedeemable && !isBusy;
  const { data, error, refetch } = useQuery({
    key: ['earnDual', 'redemption', client_dual_id],
    queryFn: () => DCMV2.redemption(client_dual_id),
    enabled: isRedeemable,
    refetchInterval: 10 * second,
  });
  const info = data && getRedeemInfo(order, data);
  const isKnown = info !== undefined && !Number.isNaN(Number(info.finalSettlement));
  return {
    isBusy,
    /** The investment isn't placed yet, was redeemed already, or ends within an hour. */
    isUnavailable,
    /** Response of the server, from which `info` is calculated. */
    redemption: data,
    info: isKnown && !isUnavailable ? info : undefined,
    error: error ?? undefined,
    refetch,
    /** Until the investment ends, not until the last possible redemption. Undefined in the last hour. */
    timeLeft: isRedeemable ? formatExpireTime(expire_time, st) : undefined,
  };
};

/** State and action of the sheet for redeeming a single investment early. */
export const useDCManualRedeemProcessor = (order: DualOrderRecord) => {
  const { info, ...redemptionState } = useRedemption(order, orderLockKey(order.client_dual_id));
  const currentPayout = info?.finalSettlement;
  // If the payout changes right before the user taps "Redeem", returns the previous one, which the user has read and agreed to.
  const getConfirmedPayout = useSettledText(currentPayout);
  return {
    ...redemptionState,
    info,
    redeem: () => {
      const confirmedPayout = getConfirmedPayout();
      return info && confirmedPayout !== undefined ? redeemEarly(order, confirmedPayout) : undefined;
    },
  };
};
