import type { Translate } from '@/base/texts/translate';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { type DualOrderRecord, DualSettlementStatus, isInvested } from './orderTerms';

/** Whether the user can end a dual investment early. Not possible in its last hour, or with trial money. */
export const isOrderEarlyRedeemable = (order: DualOrderRecord): boolean => {
  // False if `expire_time` is unknown (`NaN`). The server then decides whether the order can be redeemed.
  const isInLastHour = order.expire_time - now() <= hour;
  return (
    isInvested(order) &&
    order.settlement_state === DualSettlementStatus.UNSETTLED &&
    !order.redeem_state &&
    !hasTrialMoney(order.extra) &&
    !isInLastHour
  );
};

/** Remaining time, such as "2 days", or "5 hours" on the last day. */
export const formatExpireTime = (expireTime: number, t: Translate): string => {
  const hours = Math.floor((expireTime - now()) / hour);
  if (Number.isNaN(hours)) return '--';
  return hours >= 24
    ? t('common_time_days', { day: Math.floor(hours / 24) })
    : t('common_time_hour', { hour: hours });
};
