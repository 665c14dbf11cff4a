import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import type { EarnRecordPage } from '@/earn/records/earnRecord';
import { type CouponFilter, getFsaBonusCouponList } from '@/earn/requests/coupons';
import { toListPage } from '@/earn/requests/recordPages';
import type { StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { hour, second } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { queryForUser } from '@/network/request/requests';
import type { BonusCoupon } from './bonusCoupon';

const emptyPage: EarnRecordPage<BonusCoupon> = { records: [], pagination: { cur_page: 1, total_rows: 0 } };

const queryCouponPage = (page: number, size: number, filter: CouponFilter) =>
  queryForUser(() => getFsaBonusCouponList(page, size, filter), emptyPage);

interface CouponList extends CouponFilter {
  enabled?: boolean;
  pageSize?: number;
}

/** The user's coupons, page by page. Empty for guests. */
export const useBonusCouponList = ({ enabled, pageSize = 20, ...filter }: CouponList) =>
  usePagedList<BonusCoupon, number>({
    key: ['earnCoupons', 'pages', filter, pageSize],
    queryFn: (page = 1) => queryCouponPage(page, pageSize, filter).pipe(map(toListPage(pageSize))),
    enabled,
  });

/**
 * Whether a coupon still raises a rate: until it matures, as its state can change to "settling" earlier or later. Without a
 * maturity time, the state decides.
 */
export const isCouponActive = ({ maturity_time, state }: BonusCoupon): boolean =>
  maturity_time === undefined ? state === 'using' : maturity_time > now();

type CouponsByProduct = ReadonlyMap<string, BonusCoupon>;

/**
 * Milliseconds until the first coupon expires, at most an hour: timers can't wait for weeks. `undefined` without coupons.
 */
const untilNextExpiry = (couponsByProduct: CouponsByProduct = new Map()): number | undefined => {
  if (!couponsByProduct.size) return undefined;
  const remaining = Math.min(
    ...[...couponsByProduct.values()].map(({ maturity_time = Infinity }) => maturity_time - now()),
  );
  // An expired coupon is still listed if the last request failed.
  if (remaining <= 0) return 10 * second;
  return Math.min(Math.max(remaining, second), hour);
};

/**
 * The active coupon of each product; if there are several, the first one. Refetched when a coupon expires, so that no open page
 * still shows its rate.
 */
export const activeCoupons = (
  moduleTag: StakingModuleTag,
): ServerQuery<CouponsByProduct> & { refetchInterval: typeof untilNextExpiry } => ({
  refetchInterval: untilNextExpiry,
  key: ['earnCoupons', 'inUse', moduleTag],
  queryFn: () =>
    // A single page with all coupons.
    queryCouponPage(1, 10_000, { moduleTag, states: ['using', 'settling'] }).pipe(
      map(({ records }) => {
        // Reversed, as a map keeps the last entry of each key.
        const activeCouponList = records.filter(isCouponActive).toReversed();
        return new Map(
          activeCouponList.flatMap((coupon) => (coupon.product_id ? [[coupon.product_id, coupon]] : [])),
        );
      }),
    ),
});

/** The user's unused coupons, newest first. */
export const unusedCoupons = (moduleTag: StakingModuleTag): ServerQuery<readonly BonusCoupon[]> => ({
  key: ['earnCoupons', 'toUse', moduleTag],
  queryFn: () =>
    queryCouponPage(1, 10_000, { moduleTag, states: ['unused'] }).pipe(map(({ records }) => records)),
});
