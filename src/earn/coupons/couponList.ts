import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { type CouponFilter, getFsaBonusCouponList } from '@/earn/requests/coupons';
import { toListPage } from '@/earn/requests/earnPages';
import type { BonusCoupon, EarnPage, StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { hour, second } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { askForUser } from '@/network/request/ask';

const none: EarnPage<BonusCoupon> = { records: [], pagination: { cur_page: 1, total_rows: 0 } };

const pageOf = (page: number, size: number, filter: CouponFilter) =>
  askForUser(() => getFsaBonusCouponList(page, size, filter), none);

interface CouponList extends CouponFilter {
  enabled?: boolean;
  pageSize?: number;
}

/** The user's coupons, page by page. Guests have none. */
export const useBonusCouponList = ({ enabled, pageSize = 20, ...filter }: CouponList) =>
  usePagedList<BonusCoupon, number>({
    key: ['earnCoupons', 'pages', filter, pageSize],
    ask: (page = 1) => pageOf(page, pageSize, filter).pipe(map(toListPage(pageSize))),
    enabled,
  });

/**
 * A coupon raises a rate until it matures; whether it has been settled by then is another matter. Where nobody tells its end, its
 * state says whether that has come.
 */
export const isInUse = ({ maturity_time, state }: BonusCoupon): boolean =>
  maturity_time === undefined ? state === 'using' : maturity_time > now();

type InUse = ReadonlyMap<string, BonusCoupon>;

/** Until the first of them ends; timers can't wait for weeks. */
const untilNextEnd = (inUse: InUse = new Map()): number | undefined => {
  if (!inUse.size) return undefined;
  const left = Math.min(...[...inUse.values()].map(({ maturity_time = Infinity }) => maturity_time - now()));
  // One that has ended is still here when the question about it has failed.
  return left > 0 ? Math.min(Math.max(left, second), hour) : 10 * second;
};

/**
 * The coupon in use on each product: of several, the first counts. One read a page, and another when a coupon ends, so that no
 * open page promises its rate any longer.
 */
export const activeCoupons = (
  moduleTag: StakingModuleTag,
): Question<InUse> & { pollEvery: typeof untilNextEnd } => ({
  pollEvery: untilNextEnd,
  key: ['earnCoupons', 'inUse', moduleTag],
  ask: () =>
    pageOf(1, 10_000, { moduleTag, states: ['using', 'settling'] }).pipe(
      map(({ records }) => {
        const used = records.filter(isInUse).toReversed();
        return new Map(used.flatMap((coupon) => (coupon.product_id ? [[coupon.product_id, coupon]] : [])));
      }),
    ),
});

/** The user's coupons that wait to be used, the newest first. */
export const couponsToUse = (moduleTag: StakingModuleTag): Question<readonly BonusCoupon[]> => ({
  key: ['earnCoupons', 'toUse', moduleTag],
  ask: () => pageOf(1, 10_000, { moduleTag, states: ['unused'] }).pipe(map(({ records }) => records)),
});
