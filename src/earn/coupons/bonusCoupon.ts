import {
  definePartialRecord,
  enumValue,
  id,
  numberOrNaN,
  optional,
  optionalLimit,
  text,
  textList,
  textWithDefault,
  time,
} from '@/network/answer/fields';

const couponStates = ['unused', 'using', 'settling', 'settled', 'expired'] as const;
export type BonusCouponState = (typeof couponStates)[number];
/** A coupon raises the interest of an investment for some days. */
export const readCoupon = definePartialRecord({
  txid: id(),
  product_id: text(),
  /** Rates are multiplied by 1 + this. 0 if missing. */
  bonus_rate: textWithDefault('0'),
  use_time: optional(time()),
  /** Days for which the coupon applies after its use. */
  effective_days: numberOrNaN(),
  /** When a used coupon stops raising the interest. */
  maturity_time: optional(time()),
  state: enumValue(couponStates),
  /** When an unused coupon expires. */
  expire_time: optional(time()),
  supported_product_ids: optional(textList()),
  /** Highest investment that the coupon applies to. */
  max_amount: optionalLimit(),
});
export type BonusCoupon = ReturnType<typeof readCoupon>;
