/*
 * Picks the amount of a redemption that is in the invested coin, along with that coin's decimals
 * for display.
 */
import { investedCoinOf } from '@/earn/dual/figures';
import { DualCoinType } from '@/earn/dual/terms';
import type { DualOrderRecord, DualRedemption } from './orderTerms';

/** `finalSettlement`: the payout of redeeming now, in the invested coin; "NaN" if unknown. */
export const getRedeemInfo = (order: DualOrderRecord, redemption: DualRedemption) => {
  const { coin, decimals } = investedCoinOf(order, order.dual_type);
  const { redeem_base_amount, redeem_currency_amount } = redemption;
  const isBase = order.dual_type === DualCoinType.base;
  // A missing amount must not become "0", which `redeemSteps` would accept as a known payout;
  // "NaN" fails its check.
  return { finalSettlement: (isBase ? redeem_base_amount : redeem_currency_amount) ?? 'NaN', coin, decimals };
};
export type RedeemInfo = ReturnType<typeof getRedeemInfo>;
