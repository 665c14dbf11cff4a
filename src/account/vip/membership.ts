import { map, type Observable } from 'rxjs';
import { requestRebate } from '@/account/referral/rebateRequest';
import type { Membership } from '@/account/state/accountInfo';
import { toOptionalNumber, toRecordOrEmpty } from '@/network/answer/fields';
import { malformedReplyError } from '@/network/request/reply';
import { defaultFees } from './defaultFees';
import { MembershipInfo } from './MembershipInfo';

/** Fields that `Membership` contains as the server sends them. */
const fieldNames = [
  // Balances of the spot account and of the futures account.
  'realtime_btc_amount',
  'realtime_usdt_amount',
  'realtime_future_btc_amount',
  'realtime_future_usdt_amount',
  // Fee rates as fractions. "coin" stands for spot pairs, "leverage" for leveraged tokens.
  'coin_fee_rate',
  'leverage_fee_rate',
  'futures_maker_fee_rate',
  'futures_taker_fee_rate',
  'coin_maker_fee_rate',
  'coin_taker_fee_rate',
  'leverage_maker_fee_rate',
  'leverage_taker_fee_rate',
  // Balance of all bots.
  'invest_usdt_amount',
] as const;

/** The user's VIP level, with the fee rates and balances that belong to it. */
export const requestMembership = (): Observable<Membership> =>
  requestRebate('/vip/', { name: 'getMembership', maxRetryCount: 3 }).pipe(
    map((response) => {
      const data = toRecordOrEmpty(response);
      const levelNumber = toOptionalNumber(data.vip);
      // Market makers ("mm") have no numbered level. An invalid level must not count as level 0. After this error, the default
      // fees are used.
      if (data.vip !== MembershipInfo.mm && levelNumber === undefined) throw malformedReplyError(response);
      return {
        vipLevel: levelNumber === undefined ? MembershipInfo.mm : `vip${levelNumber}`,
        ...Object.fromEntries(fieldNames.map((name) => [name, data[name]])),
      };
    }),
  );

/** Default fees for calculations if the service can't be reached. `isAssumed`: the level must not be shown. */
export const defaultMembership = (): Membership => {
  const { spot, futures } = defaultFees;
  return {
    vipLevel: MembershipInfo.vip0,
    isAssumed: true,
    coin_fee_rate: spot,
    coin_maker_fee_rate: spot,
    coin_taker_fee_rate: spot,
    leverage_fee_rate: spot,
    leverage_maker_fee_rate: spot,
    leverage_taker_fee_rate: spot,
    futures_maker_fee_rate: futures.maker,
    futures_taker_fee_rate: futures.taker,
  };
};
