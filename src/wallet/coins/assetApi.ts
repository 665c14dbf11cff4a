import { map, type Observable, switchMap } from 'rxjs';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  decimalTextField,
  defineRecord,
  flag,
  id,
  numberOrNaN,
  numbersOrNaN,
  optional,
  text,
  texts,
  time,
  toNumberOrZero,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { acquireKeyResolver, type Envelope, unwrapEnvelope } from '@/network/request/keyResolver';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  queryWithBody,
  sendChange,
  sendQuery,
} from '@/network/request/requests';
import { requireTradingToken } from '@/network/request/tokens';
import { isRecord } from '@/network/values';
import {
  dwTypeOf,
  toOlderTransaction,
  toTransaction,
  type WalletTransaction,
} from '@/wallet/history/transaction';
import { type ChainCoin, resolveDWCoins } from './chainCoin';

const spotToken = { authType: AuthType.Spot };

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
const readAddress = defineRecord({
  ...texts('address', 'currency', 'tag'),
  /** The coin has a new address, which replaces older ones. */
  isNew: flag('is_new'),
});
const readReleased = defineRecord({ amount: optional(decimalTextField()) });

/** The older service lists this entry among the coins. */
const placeholderCoin = 'Cointype_NA';

const readTransfer = defineRecord({
  id: id('request_id'),
  tag: text('move_tag'),
  status: text('move_status'),
  subAccountId: text(),
  timestamp: time('time'),
  direction: text(),
  currency: text('coin'),
  amount: decimalTextField(),
});

/**
 * Requests for the coins in the user's spot account: balances, deposits, withdrawals and their addresses.
 *
 * No page uses these at present: the requests to an older service (`fetchDepositWithdrawHistory`, `withdraw`, `fetchMergeBalance`),
 * `withdrawV2` and `fetchVelkorSpotBalance`. Pages withdraw with `AccountService.withdraw`.
 */
export class AssetAPIImpl {
  static resolveDWCoins = resolveDWCoins;

  constructor(private readonly exchange: string = ExchangeID.VIZEDIR2) {}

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

  /**
   * `code`: coin and chain, such as "USDT_TRC20", or empty for all coins. `txType`: "deposit" or "withdraw". Times are in
   * milliseconds.
   */
  fetchDepositWithdrawHistoryV2 = (
    code: string,
    txType: string,
    start_time: number,
    end_time?: number,
  ): Observable<WalletTransaction[]> =>
    sendQuery(
      `${hosts().walletApiHost}/transactions/`,
      {
        exchange: this.exchange,
        code,
        tx_type: txType.toUpperCase(),
        // With 0, the server returns all records.
        start_time: toNumberOrZero(start_time),
        version: 'v2',
        ...omitEmptyFields({ end_time }),
      },
      spotToken,
    ).pipe(
      map((response) =>
        toRecordList(Array.isArray(response) ? response : toRecordOrEmpty(response).transactions).map(
          (record) => ({
            ...toTransaction(record),
            // The request is for one type, so the type in the records isn't needed.
            type: dwTypeOf(txType),
          }),
        ),
      ),
    );

  requestAllBrokerCoins = (): Observable<ChainCoin[]> =>
    queryWithBody(`${hosts().walletApiHost}/get_coins`, { exchange: this.exchange }).pipe(
      map((coins) => toRecordList(coins).map(resolveDWCoins)),
    );

  /** Same as `requestAllBrokerCoins`, with another URL. Only tests use it at present. */
  requestAllBrokerCoinsV2 = (): Observable<ChainCoin[]> =>
    queryWithBody(`${hosts().walletApiHost}/get_coins_v2`, { exchange: this.exchange }).pipe(
      map((coins) => toRecordList(coins).map(resolveDWCoins)),
    );

  requestCoinAddress = (code: string) =>
    sendQuery(`${hosts().walletApiHost}/deposit_address/`, { code, exchange: this.exchange }, spotToken).pipe(
      map(readAddress),
    );

  /** Amount that can be withdrawn, of a coin whose new deposits are held back. The rest can only be traded. */
  requestReleasedAmount = (coin: string) =>
    sendQuery(`${hosts().walletApiHost}/withdrawable/`, { coin, exchange: this.exchange }, spotToken).pipe(
      map((response) => readReleased(response).amount),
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

  /** Payments by the exchange, such as prizes. An empty `coin` requests those in all coins. */
  requestMoveRecords = (coin: string) =>
    sendQuery(`${hosts().walletApiHost}/move_records/`, { coin, exchange: this.exchange }, spotToken).pipe(
      map((records) => toRecordList(records).map(readTransfer)),
    );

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
