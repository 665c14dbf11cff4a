// Spare: requests that no page uses at present, most of them for users who trade on other exchanges by an API key.

import { map, type Observable, throwError } from 'rxjs';
import { cacheForSession } from '@/bot/create/checks/feeRateRequests';
import { checkMarketSupportV2Api } from '@/market/catalogue/marketSupport';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { acquireKeyResolver } from '@/network/request/keyResolver';
import { hosts, queryWithBody, rawToken, sendQuery } from '@/network/request/requests';

const withoutAuth = { authType: AuthType.None };

export const queryFutureFundingRate = (base: string, quote: string, exchange: string): Observable<unknown> =>
  checkMarketSupportV2Api(exchange)
    ? sendQuery(
        `${hosts().publicApiHost}/${exchange}/swap/public/last_funding_rate/`,
        { symbol: `${base}/${quote}` },
        withoutAuth,
      ).pipe(
        map((rates) => {
          const [rate = {}] = toRecordList(rates);
          return { funding_rate: rate.last_funding_rate, time: rate.next_funding_time };
        }),
      )
    : sendQuery(`${hosts().TRADE_HOST}/order/funding_rate`, { base, quote, exchange }, rawToken);

/** Full names of coins by code. Returns all if none is given. */
export const getSymbolsFullName = (symbols: readonly string[] = []): Observable<unknown> =>
  queryWithBody(`${hosts().quotation}/symbol/full_name`, { symbols });

/** The user's assets at the start of the day. */
export const getSpotAndFundTodayInitAsset = () =>
  sendQuery(`${hosts().TRADE_HOST}/assets/today_init`, {}, rawToken).pipe(
    map((response) => {
      const assets = toRecordOrEmpty(response);
      const amount = (name: string) => new SafeDecimal(String(assets[name] ?? 0)).toNumber();
      return {
        spotInitAssets: amount('spot_init_assets'),
        fundInitAssets: amount('fund_init_assets'),
        futureInitAssets: amount('future_init_assets'),
        deposit: amount('deposit'),
        withdraw: amount('withdraw'),
      };
    }),
  );

/** Fee rates for perpetuals on another exchange, such as `taker`. */
export const requestSwapFee = (exchange: string) =>
  acquireKeyResolver()
    .requestSigner.getSignRequest('POST', '/futures/get_swap_fee', { exchange })
    .pipe(
      map((reply) => {
        if (!reply.data) throw reply;
        return reply.data;
      }),
    );

/** Available leverages of another exchange. */
export const requestBinanceLeverageConfigures = (exchange: string): Observable<unknown> =>
  hosts().CONFIG_HOST
    ? sendQuery(
        `${hosts().CONFIG_HOST}/leverage_configs.json`,
        {},
        { ...withoutAuth, needProcessResp: false, headers: { 'Cache-Control': 'max-age=0' } },
      ).pipe(map((file) => toRecordOrEmpty(file)[exchange]))
    : throwError(() => 'can not fetch CONFIG_HOST');

/** Funding rates of perpetuals with margin in USDT, for arbitrage bots. `keyId`: trading key under which they are cached. */
export const fetchFutureSpotFundingFeeRate = (keyId = '') =>
  cacheForSession(keyId, 'fsa_funding_fee_rate', () =>
    sendQuery(`${hosts().TRADE_HOST}/orders/funding_fee_rates/`, {}, withoutAuth),
  );

export const fetchCoinMarginedFundingFeeRate = (keyId = '') =>
  cacheForSession(keyId, 'cm_fsa_funding_fee_rate', () =>
    sendQuery(`${hosts().TRADE_HOST}/orders/coin_margined_funding_fee_rates/`, {}, withoutAuth),
  );
