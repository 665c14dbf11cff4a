/*
 * Turns the server's reply into the membership kept in the account state, and supplies assumed
 * fees for when that request fails. An unreadable level becomes an error here, which
 * `getMembership` can replace with those defaults.
 */
import { map, type Observable } from 'rxjs';
import { countOf, dataOf } from '@/network/answer/fields';
import { unreadableReply } from '@/network/request/reply';
import { Constants } from '@/platform/constants';
import type { Membership } from '../state/accountInfo';
import { MembershipInfo } from '../state/MembershipInfo';
import { requestRebate } from './rebateRequest';

/**
 * These names are copied from the reply unchanged; one that the reply lacks ends up as
 * `undefined`.
 */
const figures = [
  'realtime_btc_amount',
  'realtime_usdt_amount',
  'realtime_future_btc_amount',
  'realtime_future_usdt_amount',
  'coin_fee_rate',
  'leverage_fee_rate',
  'futures_maker_fee_rate',
  'futures_taker_fee_rate',
  'coin_maker_fee_rate',
  'coin_taker_fee_rate',
  'leverage_maker_fee_rate',
  'leverage_taker_fee_rate',
  'invest_usdt_amount',
] as const;

export const requestMembership = (): Observable<Membership> =>
  requestRebate('/vip/', { name: 'getMembership', maxRetryCount: 3 }).pipe(
    map((reply) => {
      const data = dataOf(reply);
      const number = countOf(data.vip);
      // A level that can't be read is no level 0, and the usual fees are sound for anybody.
      if (data.vip !== MembershipInfo.mm && number === undefined) throw unreadableReply(reply);
      // After the check above, a missing number can only mean `mm`. A count of 3 gives `vip3`.
      return {
        vipLevel: number === undefined ? MembershipInfo.mm : `vip${number}`,
        ...Object.fromEntries(figures.map((name) => [name, data[name]])),
      };
    }),
  );

/**
 * Coin and leverage trading share one rate: with '0.0005' as `coin`, six fields get that value.
 * `isAssumed` marks the result as not coming from the server.
 */
const withRates = (coin: string, futuresMaker: string, futuresTaker: string): Membership => ({
  vipLevel: MembershipInfo.vip0,
  isAssumed: true,
  coin_fee_rate: coin,
  coin_maker_fee_rate: coin,
  coin_taker_fee_rate: coin,
  leverage_fee_rate: coin,
  leverage_maker_fee_rate: coin,
  leverage_taker_fee_rate: coin,
  futures_maker_fee_rate: futuresMaker,
  futures_taker_fee_rate: futuresTaker,
});

/** What a user without a level pays: forms count with it while the service can't be asked. */
export const defaultMembership = () =>
  Constants.isDunra ? withRates('0.001', '0.0002', '0.0006') : withRates('0.0005', '0.0002', '0.0005');
