import { map, type Observable } from 'rxjs';
import {
  decimalTextField,
  defineRecord,
  flag,
  id,
  optional,
  text,
  texts,
  time,
  toNumberOrZero,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, omitEmptyFields, queryWithBody, sendQuery } from '@/network/request/requests';
import { dwTypeOf, toTransaction, type WalletTransaction } from '@/wallet/history/transaction';
import { type ChainCoin, resolveDWCoins } from './chainCoin';
import { UnusedAssetRequests } from './unusedAssetRequests';

const spotToken = { authType: AuthType.Spot };

const readAddress = defineRecord({
  ...texts('address', 'currency', 'tag'),
  /** The coin has a new address, which replaces older ones. */
  isNew: flag('is_new'),
});
const readReleased = defineRecord({ amount: optional(decimalTextField()) });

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
 * Requests for deposits, withdrawals and their coins and addresses. `AccountService.withdraw` sends withdrawals. The base class has
 * the requests that no page uses at present.
 */
export class AssetAPIImpl extends UnusedAssetRequests {
  static resolveDWCoins = resolveDWCoins;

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

  requestCoinAddress = (code: string) =>
    sendQuery(`${hosts().walletApiHost}/deposit_address/`, { code, exchange: this.exchange }, spotToken).pipe(
      map(readAddress),
    );

  /** Amount that can be withdrawn, of a coin whose new deposits are held back. The rest can only be traded. */
  requestReleasedAmount = (coin: string) =>
    sendQuery(`${hosts().walletApiHost}/withdrawable/`, { coin, exchange: this.exchange }, spotToken).pipe(
      map((response) => readReleased(response).amount),
    );

  /** Payments by the exchange, such as prizes. An empty `coin` requests those in all coins. */
  requestMoveRecords = (coin: string) =>
    sendQuery(`${hosts().walletApiHost}/move_records/`, { coin, exchange: this.exchange }, spotToken).pipe(
      map((records) => toRecordList(records).map(readTransfer)),
    );
}
