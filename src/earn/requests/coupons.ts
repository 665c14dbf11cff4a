import { map, type Observable } from 'rxjs';
import { type BonusCoupon, type BonusCouponState, readCoupon } from '@/earn/coupons/bonusCoupon';
import { StakingModuleTag } from '@/earn/terms';
import { type Data, toRecordList } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { hosts, sendChange } from '@/network/request/requests';
import { queryStaking, queryStakingPage } from './stakingService';

const { fsArbitrageV2 } = StakingModuleTag;

/** State of a coupon whose record lacks it, from the requested states and its times. "unknown" if all states were requested. */
const inferState = (
  states: readonly BonusCouponState[],
  { use_time, maturity_time }: BonusCoupon,
): BonusCoupon['state'] => {
  const isUnused = use_time === undefined;
  const isRunning = maturity_time !== undefined && maturity_time > now();
  const isStatePossible: Record<BonusCouponState, boolean> = {
    unused: isUnused,
    using: !isUnused && isRunning,
    // These two are never requested together, nor are "unused" and "expired".
    settling: !isUnused && !isRunning,
    settled: !isUnused && !isRunning,
    expired: isUnused,
  };
  return (states.length === 1 ? states[0] : states.find((state) => isStatePossible[state])) ?? 'unknown';
};

export interface CouponFilter {
  /** Product to which the coupons were applied. */
  productId?: string;
  states?: readonly BonusCouponState[];
  /** Selects coupons that can be applied to one of these products. */
  supportedProductIds?: readonly string[];
  /** Currently unused. */
  scenario?: string;
  moduleTag?: StakingModuleTag;
  /** Field by which the coupons are sorted. */
  field?: string;
  order?: 'asc' | 'desc';
}
/** Coupons of all earn products: `Fsa` in the names below only stands for the default, arbitrage. */
export const getFsaBonusCouponList = (pageNo: number, pageSize: number, filter: CouponFilter = {}) => {
  const { productId = '', states = [], supportedProductIds = [], scenario = '' } = filter;
  const parseCoupon = (data: Data) => {
    const coupon = readCoupon(data);
    return data.state ? coupon : { ...coupon, state: inferState(states, coupon) };
  };
  return queryStakingPage(parseCoupon, '/bonus_coupon/list', {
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
  });
};

export const getFsaBonusCouponDetail = (txid: string, moduleTag: StakingModuleTag = fsArbitrageV2) =>
  queryStaking('/bonus_coupon/detail', { module_tag: moduleTag, txid }).pipe(map(readCoupon));

/** `txid` is the id of the coupon, `uniqueId` that of the request. Returns all changed coupons, including the applied one. */
export const applyFsaBonusCoupon = (
  txid: string,
  uniqueId: string,
  targetProductId: string,
  moduleTag: StakingModuleTag = fsArbitrageV2,
): Observable<readonly BonusCoupon[]> =>
  sendChange(
    `${hosts().stakingHost}/bonus_coupon/use?module_tag=${moduleTag}`,
    JSON.stringify([{ unique_id: uniqueId, txid, target_product_id: targetProductId }]),
    { once: uniqueId },
  ).pipe(map((coupons) => toRecordList(coupons).map(readCoupon)));
