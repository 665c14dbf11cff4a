import { defer, filter, map, type Observable } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import type { TrialFundApplicationStatus } from '@/futures/terms/funds';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { trialCoupons } from './coupons';
import { trialBalanceKey } from './trialBalance';
import { type RewardCoupon, TrialFundAPI } from './TrialFundAPI';
import { trialRecordsKey } from './trialRecords';
import { isSameDiscountRate } from './trialRules';

// Trial funds are money that the exchange lends to the user for futures trading. Users get them by redeeming a coupon, or apply for
// them.

/** Status of the user's application for trial funds. */
export const trialApplication: ServerQuery<TrialFundApplicationStatus | 'unknown'> = {
  key: ['futuresTrialApplication'],
  queryFn: () => TrialFundAPI.getStatus(),
};

export const couponLockKey = 'futures/trialCoupon';
export const applicationLockKey = 'futures/trialApplication';

/** Fetches all data that new trial funds affect. */
export const refreshTrialMoney = () => {
  refreshAccountDetail();
  for (const key of [trialCoupons.key, trialApplication.key, trialBalanceKey, trialRecordsKey])
    void queries.refresh(key);
};

/**
 * Remaining amount of the trial funds that a coupon would replace. Undefined if there are none. Funds with a different
 * `discount_rate`, their maximum share of the balance, can't be combined.
 */
const fetchReplacedAmount = ({ discount_rate }: RewardCoupon): Observable<SafeDecimal | undefined> =>
  TrialFundAPI.getRecords({ limit: 20 }).pipe(
    map((funds) => {
      const replaced = funds.filter(
        (fund) => fund.status === 'ACTIVE' && !isSameDiscountRate(fund.discount_rate, discount_rate),
      );
      return replaced.length
        ? SafeDecimal.sum(0, ...replaced.map((fund) => orNaN(fund.remaining_amount)))
        : undefined;
    }),
  );

/** Redeems a coupon. If this replaces existing trial funds, `confirm` asks the user, given the amount that is lost. */
export const redeemCoupon = (
  coupon: RewardCoupon,
  confirm: (lostAmount: string) => Observable<boolean>,
  onOutcome: (outcome: ChangeOutcome) => void,
) =>
  change({
    lockKey: couponLockKey,
    kind: 'futures.redeemCoupon',
    choice: coupon,
    precondition: noPrecondition(
      'coupons never change, and the check below covers the funds that are replaced',
    ),
    dedupeBy: ({ coupon_id }) => coupon_id,
    steps: async ({ coupon_id }, { check, send }) => {
      // Repeated right before the request, as the funds can change while the user reads the warning.
      await check(() =>
        fetchReplacedAmount(coupon).pipe(
          map(
            (lostAmount) =>
              lostAmount && {
                about: 'replaced trial funds',
                // If the amount has grown since the user confirmed it, the coupon isn't redeemed. An unknown one counts as
                // infinite.
                size: lostAmount.isNaN() ? Infinity : lostAmount.toNumber(),
                ask: () => confirm(lostAmount.toFixed()),
              },
          ),
        ),
      );
      await send<unknown>(
        (requestId) => TrialFundAPI.redeemCoupon({ coupon_id }, requestId),
        // After a lost response, the status of the coupon shows whether it was redeemed.
        () =>
          defer(() => TrialFundAPI.getCouponList()).pipe(
            map((coupons) => coupons.find((listed) => listed.coupon_id === coupon_id)),
            filter((found) => found?.status === 'REDEEMED'),
          ),
      );
      refreshTrialMoney();
      return true;
    },
    onOutcome,
  });

/** Applies for trial funds without a coupon. The exchange decides later. */
export const applyForTrialMoney = (onOutcome: (outcome: ChangeOutcome) => void) =>
  change({
    lockKey: applicationLockKey,
    kind: 'futures.applyForTrial',
    choice: '',
    precondition: noPrecondition('applies without any terms'),
    steps: async (_, { send }) => {
      await send<unknown>(
        (requestId) => TrialFundAPI.apply({}, requestId),
        // After a lost response, any other status than APPLICABLE shows that the application has arrived.
        () =>
          TrialFundAPI.getStatus().pipe(filter((status) => status !== 'APPLICABLE' && status !== 'unknown')),
      );
      refreshTrialMoney();
      return true;
    },
    onOutcome,
  });
