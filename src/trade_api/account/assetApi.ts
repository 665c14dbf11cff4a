/*
 * Talks to the wallet service about one exchange: transactions, coins, deposit addresses, moves
 * and withdrawals. Replies arrive as loosely typed records, and the functions above the class give
 * them fixed shapes, with a few raw fields passed on unchanged. The exchange given to the
 * constructor goes into each wallet request. The spot balance takes another path: the request
 * signer asks another host, and that exchange plays no part.
 */
import { map, type Observable } from 'rxjs';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { AuthType } from '@/network/request/AuthType';
import { named } from '@/network/named';
import { acquireKeyResolver } from '../key/keyResolver';
import { ExchangeID } from '../markets/marketSupport';
import { type Data, numberOf, recordsOf, textOf } from '../orders/fields';
import { ask, askWithBody, change, type Fields, given, hosts } from '../requests';

// The coins of a trading key: what can come in and go out, and what has.

export const DWRecordStatus = named(
  'reviewing',
  'processing',
  'confirmed',
  'withdrawing',
  'complete',
  'failed',
  'canceled',
  'risk',
  'returned',
  'irregular',
  'tr_pending',
  'tr_exception',
);
/**
 * Shares its name with the constant, so one import gives both the values and the type. The table
 * below can name only these states.
 */
export type DWRecordStatus = keyof typeof DWRecordStatus;

/** The state that is shown, by the servers' state of a deposit or a withdrawal. */
const shownStates: Partial<Record<string, DWRecordStatus>> = {
  NOTIFIED: 'confirmed',
  RECEIVED: 'processing',
  CONFIRMED: 'complete',
  FINISHED: 'complete',
  CHECKING: 'reviewing',
  APPLIED: 'reviewing',
  APPROVED: 'withdrawing',
  REMITTED: 'withdrawing',
  SHORTAGE: 'processing',
  REJECTED: 'failed',
  ABNORMAL: 'failed',
  FAILED: 'failed',
  RARUDA_REJECTED: 'failed',
  CANCELED: 'canceled',
  RISKY: 'risk',
  RETURNED: 'returned',
  TR_IRREGULAR: 'irregular',
  TR_EXCEPTION: 'tr_exception',
  TR_PENDING: 'tr_pending',
};
/**
 * A state that the table lacks, or a missing one, gives `undefined`, so callers have to handle a
 * transaction without a shown state.
 */
export const DWUtils = { convertState: (state: unknown) => shownStates[String(state)] };

/**
 * Holds the servers' states, not the shown ones, as those are too coarse: APPLIED and CHECKING are
 * both shown as `reviewing`, but only APPLIED can be cancelled.
 */
const cancellable: ReadonlySet<unknown> = new Set(['APPLIED', 'SHORTAGE']);

/**
 * A `reason` field wins as soon as it is present, even if it holds null. The status is consulted
 * only for records that lack the field.
 */
const reasonOf = (record: Data) => {
  if ('reason' in record) return record.reason;
  return record.status === 'RARUDA_REJECTED' ? 'walletRejected' : undefined;
};

/**
 * Every type other than `deposit` counts as a withdrawal. `status` is the shown state, while
 * `statusInner` and `reasonInner` keep what the server wrote. A missing amount becomes '0', but a
 * missing fee isn't replaced by a zero here.
 */
const toTransaction = (record: Data) => ({
  id: String(record.id),
  txId: textOf(record.txid),
  currency: String(record.currency),
  timestamp: numberOf(record.timestamp),
  type: record.type === 'deposit' ? 'deposit' : 'withdraw',
  amount: textOf(record.amount) ?? '0',
  fee: textOf((record.fee as Data | undefined)?.cost),
  address: textOf(record.address),
  tag: textOf(record.tag),
  internal: record.internal === true,
  confirmations: record.confirmations,
  statusInner: record.status,
  status: DWUtils.convertState(record.status),
  canCancel: cancellable.has(record.status),
  approvalReason: reasonOf(record),
  reasonInner: record.reason,
});
export type WalletTransaction = ReturnType<typeof toTransaction>;

/** A bound that isn't set is none, also where the servers write 0. */
const bound = (value: unknown): number | null => numberOf(value) || null;

/**
 * A direction that the server leaves out is left out here too, which differs from one whose bounds
 * are null. Deposits only ever have a minimum. Withdrawals yield two sets, the second from the
 * `kyc_` fields: a `max` of 0 with a `kyc_max` of 500 gives null in `withdraw` and 500 in
 * `kycWithdraw`. `precision` comes from the coin itself, not from its limits.
 */
const limitsOf = ({ limits, precision }: Data) => {
  const { deposit, withdraw } = (limits ?? {}) as { deposit?: Data; withdraw?: Data };
  return {
    ...(deposit && { deposit: { max: null, daily: null, min: bound(deposit.min) } }),
    ...(withdraw && {
      withdraw: {
        max: bound(withdraw.max),
        daily: bound(withdraw.daily_max),
        min: bound(withdraw.min),
      },
      kycWithdraw: {
        max: bound(withdraw.kyc_max),
        daily: bound(withdraw.kyc_daily_max),
        min: bound(withdraw.kyc_min),
      },
    }),
    ...(precision !== undefined && { precision: { deposit: null, withdraw: numberOf(precision) } }),
  };
};

/** A network as users know it: the coin's own is called by the coin. */
export const parseProtocolToDisplay = (name: string, protocol: string): string => protocol || name;

/** A coin on one of its chains. */
const resolveDWCoins = (coin: Data) => {
  // A missing protocol becomes empty text, which makes `protocolDisplay` fall back to the coin's
  // name. `ways` is searched as text, so a `tx_type` that contains both words supports both
  // directions, and a missing one supports neither. Whether a direction is enabled at the moment
  // is read from other fields, `deposit` and `withdraw`.
  const [name, protocol, ways] = [String(coin.name), String(coin.protocol ?? ''), String(coin.tx_type ?? '')];
  return {
    display_name: textOf(coin.display_name) ?? name,
    coinName: name,
    currency: String(coin.code),
    fee: textOf(coin.fee),
    limits: coin.limits ? limitsOf(coin) : undefined,
    fullName: textOf(coin.full_name) ?? name,
    protocol,
    protocolDisplay: parseProtocolToDisplay(name, protocol),
    withdrawPrecision: numberOf(coin.precision),
    supportDeposit: ways.includes('DEPOSIT'),
    supportWithdraw: ways.includes('WITHDRAW'),
    noReserve: coin.no_reserve === true,
    maintain: coin.maintain === true,
    tradeConfirmation: numberOf(coin.trade_confirmation),
    withdraw_memo: coin.has_tag === true,
    deposit_enabled: coin.deposit === true,
    withdraw_enabled: coin.withdraw === true,
    contract_address: textOf(coin.contract_address),
    wallet_type: coin.wallet_type,
  };
};
export type WalletCoin = ReturnType<typeof resolveDWCoins>;

const spotToken = { authType: AuthType.Spot };

/** The coins of one trading key on the own exchange. */
export class AssetAPIImpl {
  /**
   * Makes the conversion of a coin record available without an instance.
   */
  static resolveDWCoins = resolveDWCoins;

  /**
   * The methods are arrow functions, so they keep their instance, and thus this exchange, when
   * passed around on their own.
   */
  constructor(private readonly exchange: string = ExchangeID.VIZEDIR2) {}

  /**
   * The type may be given in lower case, as it is sent in capitals. The reply is either the list
   * itself or an object with the list in `transactions`, and both end in the same mapping.
   */
  fetchDepositWithdrawHistoryV2 = (
    code: string,
    txType: string,
    start_time: number,
    end_time?: number,
  ): Observable<WalletTransaction[]> =>
    ask<Data | Data[]>(
      `${hosts().walletApiHost}/transactions/`,
      {
        exchange: this.exchange,
        code,
        tx_type: txType.toUpperCase(),
        start_time,
        version: 'v2',
        ...given({ end_time }),
      },
      spotToken,
    ).pipe(map((data) => recordsOf(Array.isArray(data) ? data : data.transactions).map(toTransaction)));

  requestAllBrokerCoinsV2 = (): Observable<WalletCoin[]> =>
    askWithBody(`${hosts().walletApiHost}/get_coins_v2`, { exchange: this.exchange }).pipe(
      map((coins) => recordsOf(coins).map(resolveDWCoins)),
    );

  requestCoinAddress = (code: string) =>
    ask<Data>(`${hosts().walletApiHost}/deposit_address/`, { code, exchange: this.exchange }, spotToken).pipe(
      map(({ address, currency, tag }) => ({ address: textOf(address), currency, tag: textOf(tag) })),
    );

  /** Sends coins away, with the codes that the user has given. */
  withdrawV2 = (params: Fields, once?: string): Observable<true> => {
    // A kind adds its code and the code's id together, and only if the code isn't empty. With just
    // `sms_code` given, the result is two pairs, `sms_code` and `sms_code_id`. `flatMap` removes
    // one level only, so the pairs stay whole for `Object.fromEntries`.
    const codes = ['sms', 'voice', 'email'].flatMap((kind) =>
      params[`${kind}_code`]
        ? [
            [`${kind}_code`, params[`${kind}_code`]],
            [`${kind}_code_id`, params[`${kind}_code_id`]],
          ]
        : [],
    );
    // Only the fields named here and the codes above are sent; anything else in `params` is
    // dropped. The empty defaults apply to undefined, not to null.
    const { code, address, tag, amount, google_code = '', note = '' } = params;
    // Unlike the queries, this needs the `AccessAndSpot` authorisation. The reply's content is
    // discarded, so `true` carries no id of the withdrawal.
    return change(
      `${hosts().walletApiHost}/withdraw/`,
      {
        exchange: this.exchange,
        code,
        address,
        tag,
        amount,
        google_code,
        note,
        ...Object.fromEntries(codes),
      },
      { authType: AuthType.AccessAndSpot, once },
    ).pipe(map(() => true));
  };

  /**
   * `status` is the server's own value here and doesn't go through `DWUtils`, so it can't be
   * compared with `DWRecordStatus`.
   */
  requestMoveRecords = (coin: string) =>
    ask(`${hosts().walletApiHost}/move_records/`, { coin, exchange: this.exchange }, spotToken).pipe(
      map((records) =>
        recordsOf(records).map((record) => ({
          id: record.request_id,
          tag: record.move_tag,
          status: record.move_status,
          subAccountId: record.sub_account_id,
          timestamp: record.time,
          direction: record.direction,
          currency: record.coin,
          amount: textOf(record.amount) ?? '0',
        })),
      ),
    );

  /**
   * The zeros for prices and changes are fixed, not read from the reply, so they don't mean that a
   * coin is worthless. A reply without currencies gives an empty `trade` list, and the other three
   * lists are always empty.
   */
  fetchVelkorSpotBalance = () =>
    acquireKeyResolver()
      .requestSigner.getSignRequestV2<{ currencies?: Record<string, Data> }>(
        'GET',
        `${hosts().velkorSpotApiHost}/balance/`,
      )
      .pipe(
        map(({ data }) => ({
          trade: Object.entries(data?.currencies ?? {}).map(([currency, row]) => ({
            currency,
            currencyAlias: SymbolDataProvider.getCoinDisplay(currency),
            fullName: currency,
            balanceType: 'TRADE',
            available: numberOf(row.free),
            frozen: numberOf(row.used),
            balance: numberOf(row.total),
            usdPrice: 0,
            usdChangePercent: 0,
            btcPrice: 0,
            btcChangePercent: 0,
          })),
          swap: [],
          fund: [],
          debt: [],
        })),
      );
}
