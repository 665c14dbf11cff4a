import { map } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { type Fields, hosts, question, sendChange } from '@/trade_api/requests';
import { askFutures } from '../account/requests';

const url = (path: string) => `${hosts().balanceApiHostV2}/trial_fund/${path}`;
const fullToken = { authType: AuthType.FullToken };

/** Money that a user has been lent. */
export interface TrialRecord {
  request_id: string;
  amount: string;
  remaining_amount: string;
  /** The part of each cost that it pays: 0.1 is 10 %. */
  discount_rate?: string;
  /** ACTIVE, USED or RECYCLED. */
  status: string;
  /** In milliseconds. */
  create_time: number;
  expire_time: number;
}

const toRecord = (row: Data): TrialRecord => ({
  request_id: String(row.request_id),
  amount: textOf(row.amount) ?? '0',
  remaining_amount: textOf(row.remaining_amount) ?? '0',
  discount_rate: textOf(row.discount_rate),
  status: String(row.status),
  create_time: numberOf(row.create_time),
  expire_time: numberOf(row.expire_time),
});

/** Turns into trial money once its user redeems it. */
export interface RewardCoupon {
  coupon_id: string;
  reward_usdt: string;
  /** The part that the reward may be of all that the account then holds, and that it pays of each cost. */
  discount_rate?: string;
  /** The identity level that it takes. */
  kyc_level: number;
  /** AVAILABLE, REDEEMED or EXPIRED. */
  status: string;
  /** In milliseconds; 0 where it never ends. */
  expire_time: number;
}

const toCoupon = (row: Data): RewardCoupon => ({
  coupon_id: String(row.coupon_id),
  reward_usdt: textOf(row.reward_usdt) ?? '0',
  discount_rate: textOf(row.discount_rate),
  kyc_level: numberOf(row.kyc_level),
  status: String(row.status),
  expire_time: numberOf(row.expire_time),
});

/** Money that the exchange lends to try futures with. */
export const TrialFundAPI = {
  apply: (data: Fields, once?: string) =>
    sendChange<Data>(url('apply'), data, { authType: AuthType.AccessAndSpot, once }),
  getStatus: (query: Fields = {}) => question<Data>(url(''), query, fullToken),
  getCouponList: (query: Fields = {}) =>
    question<Data>(url('reward_coupon/list'), query, fullToken).pipe(
      map(({ coupons }) => recordsOf(coupons).map(toCoupon)),
    ),
  redeemCoupon: (data: Fields, once?: string) =>
    sendChange<Data>(url('reward_coupon/redeem'), data, { ...fullToken, once }),
  getRecords: (query: Fields) =>
    askFutures<Data>('/trial/all_records', query).pipe(
      map(({ records }) => recordsOf(records).map(toRecord)),
    ),
  fetchTrialUsedDetails: (query: Fields) => askFutures<Data>('/trial/used_details', query),
};
