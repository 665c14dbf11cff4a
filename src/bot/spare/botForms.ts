// Spare: no page uses these requests at present, but the server supports them, and `TradeAPIImpl` offers them. They are for
// the forms that create bots: checks of the input, and figures about the pair.

import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { toPairLimits } from '@/bot/create/checks/botLimits';
import {
  type PairRequest,
  queryFormTerms,
  undefinedOnError,
  withTradingRules,
} from '@/bot/create/checks/gridChecks';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toOptionalNumber, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';

const noAllocation = {
  base_allocate: 0,
  quote_allocate: 0,
  invest: 0,
  invest_allocate: 0,
  price: 0,
  ask1: 0,
  bid1: 0,
};

/**
 * Distribution of the investment in an infinity grid ("IG") over both coins. Never throws: after an error, the result has a
 * `code`, an `errMsg`, and amounts of 0.
 */
export const checkIGBalanceEnough = (request: Fields): Observable<unknown> =>
  queryFormTerms('/order/check_strategy_ig_balance_enough_v2', request).pipe(
    catchError((error: unknown) => {
      const { code, message, data } = isRecord(error) ? error : {};
      // If the investment is too small, the rejection contains the distribution of the minimum.
      if (isRecord(data) && 'base_allocate' in data) return of(data);
      return of({ code: code ?? -1, ...noAllocation, errMsg: toOptionalText(message) ?? '' });
    }),
  );

/** Size of each grid order in the base coin, for a fraction of the balance (`balance_percent`); -1 if unknown. */
export const requireGridPervolume = (request: PairRequest): Observable<number> =>
  queryFormTerms('/order/get_per_vol_by_use_percent', withTradingRules(request)).pipe(
    map((response) => toOptionalNumber(toRecordOrEmpty(response).per_volume) ?? -1),
    catchError(() => of(-1)),
  );

/** Minimum and maximum of an order that are valid at each price of the range. */
export const queryTradeLimit = (min_price: string, max_price: string, pair: ExchangeSymbol) =>
  Number(min_price) && Number(max_price)
    ? queryFormTerms('/order/get-trade-limit', { min_price, max_price, ...toPairLimits(pair) })
    : throwError(() => 'minPrice or maxPrice can not be "" or null or undefined');

/** Simulated result of a savings plan ("AIP", recurring purchases) over the last year. Undefined if the request fails. */
export const queryAipBackTest = (base: string, quote: string, exchange: string) =>
  undefinedOnError(queryFormTerms('/ai/aip_back_test', { exchange, base, quote }));

/** `bearish_ratio` in the response is the fraction of recent hours in which the price fell. */
export const requestGridProPairsBearishRatio = (base: string, quote: string) =>
  sendQuery(
    `${hosts().TRADE_HOST}/order/grid_pro/bearish_ratio`,
    { pair: `${base}_${quote}`.toLowerCase() },
    { authType: AuthType.None },
  );
