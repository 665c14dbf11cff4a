import dayjs from 'dayjs';
import { map, type Observable } from 'rxjs';
import { hosts, sendChange } from '@/trade_api/requests';
import { type BonusCoupon, type BonusCouponState, StakingModuleTag } from '../terms';
import { ask, askPage, tidy } from './stakingService';

const { fsArbitrageV2 } = StakingModuleTag;

/** The end of a bonus can travel as a text; one that can't be read is none. */
const readCoupon = (coupon: BonusCoupon): BonusCoupon => {
  const { maturity_time: told } = coupon;
  return told === undefined
    ? coupon
    : { ...coupon, maturity_time: dayjs(Number(told) || told).valueOf() || undefined };
};

export interface CouponFilter {
  productId?: string;
  states?: readonly BonusCouponState[];
  supportedProductIds?: readonly string[];
  scenario?: string;
  moduleTag?: StakingModuleTag;
  field?: string;
  order?: 'asc' | 'desc';
}
export const getFsaBonusCouponList = (pageNo: number, pageSize: number, filter: CouponFilter = {}) => {
  const { productId = '', states = [], supportedProductIds = [], scenario = '' } = filter;
  return askPage<BonusCoupon>('/bonus_coupon/list', {
    module_tag: filter.moduleTag ?? fsArbitrageV2,
    product_id: productId,
    page_size: pageSize,
    page_no: pageNo,
    business_state: states.length === 1 ? states[0] : '',
    business_states: states.length > 1 ? states.join(',') : '',
    supported_product_ids: supportedProductIds.join(','),
    scenario,
    field: filter.field ?? '',
    order: filter.order ?? 'desc',
  }).pipe(map((page) => ({ ...page, records: page.records.map(readCoupon) })));
};

export const getFsaBonusCouponDetail = (txid: string, moduleTag: StakingModuleTag = fsArbitrageV2) =>
  ask<BonusCoupon>('/bonus_coupon/detail', { module_tag: moduleTag, txid }).pipe(map(readCoupon));

/** Gives the coupons that changed: the applied one among them, by its `txid`. */
export const applyFsaBonusCoupon = (
  txid: string,
  uniqueId: string,
  targetProductId: string,
  moduleTag: StakingModuleTag = fsArbitrageV2,
): Observable<readonly BonusCoupon[]> =>
  sendChange<BonusCoupon[]>(
    `${hosts().stakingHost}/bonus_coupon/use?module_tag=${moduleTag}`,
    JSON.stringify([{ unique_id: uniqueId, txid, target_product_id: targetProductId }]),
    { once: uniqueId },
  ).pipe(map((coupons) => (tidy(coupons ?? []) as BonusCoupon[]).map(readCoupon)));
