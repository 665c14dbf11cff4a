import { map } from 'rxjs';
import { queryFutures } from '@/futures/requests';
import { TrialFundApplicationStatus } from '@/futures/terms/funds';
import {
  type Data,
  decimalTextField,
  defineRecord,
  id,
  numberOrZero,
  requireList,
  text,
  time,
  toEnumValue,
  toNumberOrZero,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, sendChange, sendQuery } from '@/network/request/requests';

const url = (path: string) => `${hosts().balanceApiHostV2}/trial_fund/${path}`;
const fullToken = { authType: AuthType.FullToken };

/** Trial funds lent to the user. */
export interface TrialRecord {
  request_id: string;
  amount: string;
  remaining_amount: string;
  /** Copied from the coupon, see `RewardCoupon`. Funds with different rates can't be combined. */
  discount_rate?: string;
  /** ACTIVE, USED, or RECYCLED if the exchange has taken back the rest. */
  status: string;
  /** In milliseconds. */
  create_time: number;
  expire_time: number;
}

// `id()` reads texts that every record has, not only ids.
const toRecord: (row: Data) => TrialRecord = defineRecord({
  request_id: id(),
  amount: decimalTextField(),
  remaining_amount: decimalTextField(),
  discount_rate: text(),
  status: id(),
  create_time: time(),
  expire_time: time(),
});

/** A coupon that the user can redeem for trial funds. */
export interface RewardCoupon {
  coupon_id: string;
  reward_usdt: string;
  /** Maximum share of trial funds in the balance. At 0.5, the user needs at least as much money of their own. */
  discount_rate?: string;
  /** Required identity verification level. */
  kyc_level: number;
  /** AVAILABLE, REDEEMED or EXPIRED. */
  status: string;
  /** In milliseconds. 0 if the coupon doesn't expire. */
  expire_time: number;
}

const toCoupon: (row: Data) => RewardCoupon = defineRecord({
  coupon_id: id(),
  reward_usdt: decimalTextField(),
  discount_rate: text(),
  kyc_level: numberOrZero(),
  status: id(),
  expire_time: { read: (end: unknown) => toNumberOrZero(toTimestamp(end)) },
});

/** Requests for trial funds, which the exchange lends to new futures users. `requestId`: idempotency key of a change. */
export const TrialFundAPI = {
  apply: (data: Fields, requestId?: string) =>
    sendChange(url('apply'), data, { authType: AuthType.AccessAndSpot, once: requestId }),
  getStatus: (query: Fields = {}) =>
    sendQuery(url(''), query, fullToken).pipe(
      map((response) => toEnumValue(TrialFundApplicationStatus, toRecordOrEmpty(response).status)),
    ),
  getCouponList: (query: Fields = {}) =>
    sendQuery(url('reward_coupon/list'), query, fullToken).pipe(
      map((response) => requireList(response, 'coupons').map(toCoupon)),
    ),
  redeemCoupon: (data: Fields, requestId?: string) =>
    sendChange(url('reward_coupon/redeem'), data, { ...fullToken, once: requestId }),
  getRecords: (query: Fields) =>
    queryFutures('/trial/all_records', query).pipe(
      map((response) => requireList(response, 'records').map(toRecord)),
    ),
  /** Returns the response unparsed: `useTrialUsedDetails` reads its events. */
  fetchTrialUsedDetails: (query: Fields) => queryFutures('/trial/used_details', query),
};
