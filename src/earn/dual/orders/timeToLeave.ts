import type { Translate } from '@/base/texts/translate';
import { isLent } from '@/earn/dual/products/annualized';
import { DualInvestmentStatus, type DualOrderRecord, DualSettlementStatus } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';

/**
 * In its last hour an investment can only be waited for, and money that was lent is put in until the end. Where the end isn't
 * known, the server says whether it is too late.
 */
export const isOrderEarlyRedeemable = (order: DualOrderRecord): boolean =>
  order.investment_state === DualInvestmentStatus.FILLED &&
  order.settlement_state === DualSettlementStatus.UNSETTLED &&
  !order.redeem_state &&
  !isLent(order.extra) &&
  !(order.expire_time - now() <= hour);

/** "2 days", and "5 hours" on the last one. */
export const formatExpireTime = (expireTime: number, t: Translate): string => {
  const hours = Math.floor((expireTime - now()) / hour);
  if (Number.isNaN(hours)) return '--';
  return hours >= 24
    ? t('common_time_days', { day: Math.floor(hours / 24) })
    : t('common_time_hour', { hour: hours });
};
