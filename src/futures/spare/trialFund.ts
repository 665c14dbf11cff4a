import { map, type Observable } from 'rxjs';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

// Not used by pages: they add up the displayed coupons, so that the total always matches the list.

/** Total value of all available coupons in USDT, as returned by the server. Undefined if it is missing. */
export const getCouponAvailableAmount = (): Observable<string | undefined> =>
  sendQuery(
    `${hosts().balanceApiHostV2}/trial_fund/reward_coupon/available_amount`,
    {},
    { authType: AuthType.FullToken },
  ).pipe(map((reply) => toOptionalText(toRecordOrEmpty(reply).amount)));
