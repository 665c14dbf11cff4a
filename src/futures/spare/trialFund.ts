import { map, type Observable } from 'rxjs';
import { dataOf, textOf } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

// Spare: pages add up the coupons that they show, so that both always agree.

/** What all coupons that wait are worth, in the server's own words; nothing where it doesn't tell. */
export const getCouponAvailableAmount = (): Observable<string | undefined> =>
  sendQuery(
    `${hosts().balanceApiHostV2}/trial_fund/reward_coupon/available_amount`,
    {},
    { authType: AuthType.FullToken },
  ).pipe(map((reply) => textOf(dataOf(reply).amount)));
