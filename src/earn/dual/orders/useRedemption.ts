import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { useSettledValue } from '@/change/useSettledValue';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { DCMV2 } from '@/earn/dual/DCMV2';
import type { DualOrderRecord } from '@/earn/dual/terms';
import { second } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { formatExpireTime, isOrderEarlyRedeemable } from './earlyRedemption';
import { orderLockKey } from './orderLockKey';
import { redeemEarly } from './redeemEarly';
import { getRedeemInfo } from './redeemInfo';

/** Payout of redeeming an investment or a bot's round early. `info` is undefined while loading, or if it is too late. */
export const useRedemption = (order: DualOrderRecord) => {
  const st = useStr();
  const { client_dual_id, expire_time } = order;
  // Redemption ends an hour before the investment does, which can happen while this is open.
  useMinuteTick();
  const isTooLate = !isOrderEarlyRedeemable(order);
  const { data, error, refetch } = useQuery({
    key: ['earnDual', 'redemption', client_dual_id],
    queryFn: () => DCMV2.redemption(client_dual_id),
    enabled: !isTooLate,
    refetchInterval: 10 * second,
  });
  const info = data && getRedeemInfo(order, data);
  const isKnown = info !== undefined && !Number.isNaN(Number(info.finalSettlement));
  return {
    isTooLate,
    redemption: data,
    info: isKnown && !isTooLate ? info : undefined,
    error: error ?? undefined,
    refetch,
    /** Until the investment ends, not until the last possible redemption. */
    timeLeft: formatExpireTime(expire_time, st),
  };
};

/** State and action of the sheet for redeeming a single investment early. */
export const useDCManualRedeemProcessor = (order: DualOrderRecord) => {
  const { info, ...redemptionState } = useRedemption(order);
  const currentPayout = info?.finalSettlement;
  // If the payout changes right before a tap, returns the previous one, which the user has read.
  const getConfirmedPayout = useSettledValue(currentPayout, currentPayout);
  return {
    ...redemptionState,
    info,
    isBusy: useBusy(orderLockKey(order.client_dual_id)),
    redeem: () => {
      const confirmedPayout = getConfirmedPayout();
      return info && confirmedPayout !== undefined ? redeemEarly(order, confirmedPayout) : undefined;
    },
  };
};
