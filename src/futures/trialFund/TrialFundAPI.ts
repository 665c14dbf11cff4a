import { map } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { type Data, recordsOf } from '@/trade_api/orders/fields';
import { type Fields, hosts, question, sendChange } from '@/trade_api/requests';
import { askFutures } from '../account/requests';

const url = (path: string) => `${hosts().balanceApiHostV2}/trial_fund/${path}`;
const fullToken = { authType: AuthType.FullToken };

/** Money that the exchange lends to try futures with. */
export const TrialFundAPI = {
  apply: (data: Fields, once?: string) =>
    sendChange<Data>(url('apply'), data, { authType: AuthType.AccessAndSpot, once }),
  getStatus: (query: Fields = {}) => question<Data>(url(''), query, fullToken),
  getCouponList: (query: Fields = {}) => question<Data>(url('reward_coupon/list'), query, fullToken),
  redeemCoupon: (data: Fields, once?: string) =>
    sendChange<Data>(url('reward_coupon/redeem'), data, { ...fullToken, once }),
  getCouponAvailableAmount: () => question<Data>(url('reward_coupon/available_amount'), {}, fullToken),
  getRecords: (query: Fields) =>
    askFutures<Data>('/trial/all_records', query).pipe(map(({ records }) => recordsOf(records))),
  fetchTrialUsedDetails: (query: Fields) => askFutures<Data>('/trial/used_details', query),
};
