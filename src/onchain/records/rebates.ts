import { defineRecord, enumValue, numberOrNaN, text, time } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { textOrEmpty, decimal } from './fields';
import { defineToken, tokenFields } from './tokens';

/** Sums of the rebates that the user has earned in a token. Amounts are texts, and not in the token's smallest unit. */
export const toRebateToken = defineToken({
  ...tokenFields,
  claimable_amount: decimal,
  claimed_amount: decimal,
  /** Value of `claimable_amount`. */
  value_usd: decimal,
});
export type RebateToken = ReturnType<typeof toRebateToken>;

/** Value of all rebates that can be claimed, in US dollars. The server can omit the value of tokens without any. */
export const claimableValueOf = (rebates: readonly RebateToken[]): SafeDecimal =>
  rebates
    .filter(({ claimable_amount }) => Number(claimable_amount) !== 0)
    .reduce((sum, { value_usd }) => sum.plus(value_usd), new SafeDecimal(0));

/** A payout of earned rebates. */
export const toRebateClaim = defineToken({
  ...tokenFields,
  claim_id: textOrEmpty,
  amount: decimal,
  status: enumValue(['pending', 'success', 'reject']),
  create_time: time(),
  tx_hash: text(),
});
export type RebateClaim = ReturnType<typeof toRebateClaim>;

/** A single rebate or cashback. `from_user` is the invited user whose trade earned a rebate. */
export const toRebateRecord = defineToken({
  ...tokenFields,
  record_id: textOrEmpty,
  amount: decimal,
  create_time: time(),
  from_user: text(),
});
export type RebateRecord = ReturnType<typeof toRebateRecord>;

export const toRebateRank = defineRecord({
  rank: numberOrNaN(),
  name: textOrEmpty,
  avatar: text(),
  amount_usd: decimal,
});
export type RebateRank = ReturnType<typeof toRebateRank>;
