import { defer, filter, firstValueFrom, map, type Observable } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import type { TrialFundApplicationStatus } from '@/futures/terms/funds';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { trialCoupons } from './coupons';
import { trialBalanceKey, trialRecordsKey } from './trialBalance';
import { type RewardCoupon, TrialFundAPI, type TrialRecord } from './TrialFundAPI';
import { isSameDiscountRate } from './trialRules';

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

/** Redeems a coupon. `confirm` is only called if the coupon replaces existing trial funds, and asks the user to accept that. */
export const redeemCoupon = (
  coupon: RewardCoupon,
  confirm: (existingFunds: TrialRecord) => Observable<boolean>,
  onOutcome: (outcome: ChangeOutcome) => void,
) =>
  change({
    lockKey: couponLockKey,
    kind: 'futures.redeemCoupon',
    choice: coupon,
    precondition: noPrecondition('redeems a coupon, which never changes'),
    dedupeBy: ({ coupon_id }) => coupon_id,
    steps: async ({ coupon_id, discount_rate }, { askUser, send }) => {
      const funds = await firstValueFrom(TrialFundAPI.getRecords({ limit: 20 }));
      // Funds with a different `discount_rate`, their maximum share of the balance, can't be combined: the new ones replace them.
      const activeFund = funds.find(
        (fund) => fund.status === 'ACTIVE' && !isSameDiscountRate(fund.discount_rate, discount_rate),
      );
      if (activeFund) await askUser(confirm(activeFund));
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
