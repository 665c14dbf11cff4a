import { catchError, map, type Observable, of, throwError } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';
import { gridQuestion, limitsOf } from '../bots/botQuestions';
import { _getValidMinAmount } from '../markets/minAmount';
import { type Data, numberOf, textOf } from '../orders/fields';
import { question, askWithBody, type Fields, hosts } from '../requests';

// What the servers say of a bot before it is started.

const ofForm = <Answer = Data>(path: string, data: Fields) =>
  askWithBody<Answer>(`${hosts().TRADE_HOST}${path}`, data);

export const checkGridOrderCanCreate = (request: Parameters<typeof gridQuestion>[0]) =>
  ofForm('/order/grid_pro/verify_order', gridQuestion(request));

interface PairRequest extends Fields {
  base: string;
  quote: string;
}

/** The request with the decimals and limits of its pair, where the catalogue knows it. */
const completed = (request: PairRequest): Fields => {
  const pair = SymbolDataProvider.getSymbol(request.base.toUpperCase(), request.quote.toUpperCase());
  return pair ? { ...request, ...limitsOf(pair) } : request;
};

export interface BalanceCheck {
  enough: boolean;
  errMsg: string;
  needBase: number;
  needQuote: number;
  realNeedBase: number;
  realNeedQuote: number;
}

const toCheck = (data: Data, errMsg?: string): BalanceCheck => ({
  enough: errMsg === undefined,
  errMsg: errMsg ?? '',
  needBase: numberOf(data.need_base),
  needQuote: numberOf(data.need_quote),
  realNeedBase: numberOf(data.real_need_base),
  realNeedQuote: numberOf(data.real_need_quote),
});

/** How much of both coins a grid needs. A refusal is an answer, too; a lost one tells nothing, and goes on as a failure. */
export const checkGridRequireBalance = (request: PairRequest): Observable<BalanceCheck> => {
  const { volume_reset, per_volume, check_price } = request;
  const pair = SymbolDataProvider.getSymbol(request.base.toUpperCase(), request.quote.toUpperCase());
  const isLeast = volume_reset === 1 && !per_volume && Boolean(check_price);
  const asked = {
    ...completed(request),
    ...(isLeast && pair && { per_volume: _getValidMinAmount(pair, String(check_price)) }),
  };
  return ofForm('/order/check_grid_balance_enough', asked).pipe(
    map((data) => toCheck(data)),
    catchError((error: unknown) => {
      if (!isRecord(error) || error.isUnknown) return throwError(() => error);
      return of(toCheck(isRecord(error.data) ? error.data : {}, textOf(error.message) ?? ''));
    }),
  );
};

const noAllocation = {
  base_allocate: 0,
  quote_allocate: 0,
  invest: 0,
  invest_allocate: 0,
  price: 0,
  ask1: 0,
  bid1: 0,
};

/** How an infinity grid would share out the money. */
export const checkIGBalanceEnough = (request: Fields): Observable<Data> =>
  ofForm('/order/check_strategy_ig_balance_enough_v2', request).pipe(
    catchError((error: unknown) => {
      const { code, message, data } = isRecord(error) ? error : {};
      // A refusal that tells the balance is an answer.
      if (isRecord(data) && 'base_allocate' in data) return of(data);
      return of({ code: code ?? -1, ...noAllocation, errMsg: textOf(message) ?? '' });
    }),
  );

/** How much each part of a grid can have for a share of the balance; -1 when nobody knows. */
export const requireGridPervolume = (request: PairRequest): Observable<number> =>
  ofForm('/order/get_per_vol_by_use_percent', completed(request)).pipe(
    map(({ per_volume }) => (per_volume === undefined ? -1 : numberOf(per_volume))),
    catchError(() => of(-1)),
  );

export const queryTradeLimit = (min_price: string, max_price: string, pair: ExchangeSymbol) =>
  Number(min_price) && Number(max_price)
    ? ofForm('/order/get-trade-limit', { min_price, max_price, ...limitsOf(pair) })
    : throwError(() => 'minPrice or maxPrice can not be "" or null or undefined');

const orNothing = <Value>(stream: Observable<Value>): Observable<Value | undefined> =>
  stream.pipe(catchError(() => of(undefined)));

export const queryAipLimit = (pair: ExchangeSymbol, exchange: string) =>
  orNothing(
    ofForm('/order/get_aip_limits', {
      exchange,
      base: pair.base,
      quote: pair.quote,
      market_info: limitsOf(pair),
    }),
  );

/** What buying at regular times would have earned. */
export const queryAipBackTest = (base: string, quote: string, exchange: string) =>
  orNothing(ofForm('/ai/aip_back_test', { exchange, base, quote }));

export const requestGridProPairsBearishRatio = (base: string, quote: string) =>
  question<Data>(
    `${hosts().TRADE_HOST}/order/grid_pro/bearish_ratio`,
    { pair: `${base}_${quote}`.toLowerCase() },
    { authType: AuthType.None },
  );
