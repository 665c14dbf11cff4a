import { map, type Observable, switchMap } from 'rxjs';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  type Data,
  defineRecord,
  numberOrNaN,
  numbersOrNaN,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { acquireKeyResolver, type Envelope, unwrapEnvelope } from '@/network/request/keyResolver';
import { type Fields, hosts, queryWithBody, sendChange } from '@/network/request/requests';
import { requireTradingToken } from '@/network/request/tokens';
import { isRecord } from '@/network/values';
import { readCommonFields } from '@/wallet/history/transaction';
import { type ChainCoin, resolveDWCoins } from './chainCoin';

/** Balance of a coin. Callers add the prices. */
const toBalance = (
  currency: string,
  currencyAlias: string,
  amounts: { available: number; frozen: number; balance: number },
) => ({
  currency,
  currencyAlias,
  fullName: currency,
  balanceType: 'TRADE',
  ...amounts,
  usdPrice: 0,
  usdChangePercent: 0,
  btcPrice: 0,
  btcChangePercent: 0,
});

const readMerged = defineRecord(numbersOrNaN('total', 'frozen'));
const readAmounts = defineRecord({
  available: numberOrNaN('free'),
  frozen: numberOrNaN('used'),
  balance: numberOrNaN('total'),
});

/** Parses a deposit or withdrawal of the older service. `status` is the server's, and isn't converted into a `DWRecordStatus`. */
const toOlderTransaction = (record: Data) => ({
  ...readCommonFields(record),
  fee: toOptionalText(record.fee),
  status: record.status,
});

/** The older service lists this entry among the coins. */
const placeholderCoin = 'Cointype_NA';

/** Requests of `AssetAPIImpl` that the servers support, but no page uses at present. Some are for an older service. */
export class UnusedAssetRequests {
  constructor(protected readonly exchange: string = ExchangeID.VIZEDIR2) {}

  /** Sends a signed request to the older service. The server executes requests with the same id (`requestId`) only once. */
  private readonly requestOlderService = (
    path: string,
    data: Fields = {},
    requestId?: string,
  ): Observable<Envelope> =>
    acquireKeyResolver().requestSigner.getSignRequest(
      'POST',
      `/broker/${path}`,
      { exchange: this.exchange, ...data },
      requestId,
    );

  /** `type`: "deposit" or "withdraw". `start_time`: in milliseconds, or 0 for all records. */
  fetchDepositWithdrawHistory = (coin: string, type: string, start_time: number) =>
    this.requestOlderService('fill_fetch_record', { coin, type, start_time }).pipe(
      map((envelope) => toRecordList(unwrapEnvelope(envelope)).map(toOlderTransaction)),
    );

  /** Same as `requestAllBrokerCoins`, with another URL. Only tests use it at present. */
  requestAllBrokerCoinsV2 = (): Observable<ChainCoin[]> =>
    queryWithBody(`${hosts().walletApiHost}/get_coins_v2`, { exchange: this.exchange }).pipe(
      map((coins) => toRecordList(coins).map(resolveDWCoins)),
    );

  /** Withdraws through the older service. */
  withdraw = (
    { coin, address, tag, amount, sms_code, google_code, note }: Fields,
    requestId?: string,
  ): Observable<true> =>
    this.requestOlderService(
      'withdraw',
      { coin, address, tag, amount, sms_code, google_code, note },
      requestId,
    ).pipe(
      map((envelope) => {
        unwrapEnvelope(envelope);
        return true;
      }),
    );

  /** Withdraws coins, with the verification codes that the user has entered. */
  withdrawV2 = (params: Fields, requestId?: string): Observable<true> => {
    const codes = ['sms', 'voice', 'email'].flatMap((kind) =>
      params[`${kind}_code`]
        ? [
            [`${kind}_code`, params[`${kind}_code`]],
            [`${kind}_code_id`, params[`${kind}_code_id`]],
          ]
        : [],
    );
    const { code, address, tag, amount, google_code = '', note = '' } = params;
    const body = { exchange: this.exchange, code, address, tag, amount, google_code, note };
    return requireTradingToken().pipe(
      switchMap(({ awsToken = '', tradingToken = '' }) =>
        sendChange(
          `${hosts().walletApiHost}/withdraw/`,
          { ...body, ...Object.fromEntries(codes) },
          // Other endpoints expect four places for tokens, which `authType` fills. This one expects three, the last one empty.
          {
            authType: AuthType.None,
            headers: { Authorization: `Bearer ${awsToken}|${tradingToken}|` },
            once: requestId,
          },
        ),
      ),
      map(() => true),
    );
  };

  fetchMergeBalance = () =>
    this.requestOlderService('merge_balance').pipe(
      map(({ code, message, data }) => {
        if (code !== 0) throw message ?? 'cannot get balance';
        return Object.entries(toRecordOrEmpty(data))
          .filter(([currency, row]) => currency !== placeholderCoin && isRecord(row))
          .map(([currency, row]) => {
            const { total, frozen } = readMerged(row);
            return toBalance(currency, SymbolDataProvider.getCoinDisplay(currency), {
              available: new SafeDecimal(total).minus(frozen).toNumber(),
              frozen,
              balance: total,
            });
          });
      }),
    );

  fetchVelkorSpotBalance = () =>
    acquireKeyResolver()
      .requestSigner.getSignRequestV2('GET', `${hosts().velkorSpotApiHost}/balance/`)
      .pipe(
        map((envelope) => ({
          trade: Object.entries(toRecordOrEmpty(toRecordOrEmpty(unwrapEnvelope(envelope)).currencies)).map(
            ([currency, row]) => toBalance(currency, currency, readAmounts(row)),
          ),
          // The response contains only the spot account.
          swap: [],
          fund: [],
          debt: [],
        })),
      );
}
