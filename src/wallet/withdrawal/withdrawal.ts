import { filter, map, type Observable, of } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import { WithdrawSession } from '@/account/verification/transactions/withdrawSessions';
import { CancelledSince, VerifiedRequest } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { requireList, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, sendQuery } from '@/network/request/requests';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { type DWRecordStatus, toTransaction } from '@/wallet/history/transaction';
import type { TravelRuleBeneficiary, TravelRuleExchange } from '@/wallet/travelRule/travelRule';
import { feeOf, receivedOf } from './fee';

/** Another user of the exchange. */
export interface InternalAccount {
  uid: string;
  nickname: string;
  head_path: string;
}

/** Everything the user has chosen. The same record is shown, confirmed and sent. */
export interface Withdrawal {
  coin: ChainCoin;
  /** Amount including the fee, as a decimal text. */
  amount: string;
  address: string;
  memo: string;
  /** Only for internal transfers, which have an empty `address` and `memo`. */
  receiver?: InternalAccount;
  /** Receiver and their exchange, only if the travel rule requires them. */
  beneficiary?: TravelRuleBeneficiary;
  exchange?: TravelRuleExchange;
}

/** The verified and the sent request must be identical, so both are created here. */
const bizParamsOf = (withdrawal: Withdrawal, client_order_id: string): Fields => {
  const { coin, amount, address, memo, receiver, beneficiary, exchange } = withdrawal;
  const commonFields = {
    // This exchange. That of the receiver is sent as `beneficiary_exchange`.
    exchange: ExchangeID.VIZEDIR2,
    code: coin.currency,
    amount,
    // Required by the service, but always empty.
    google_code: '',
    note: '',
    client_order_id,
  };
  return {
    ...commonFields,
    address,
    tag: memo,
    ...(receiver && { uid: receiver.uid }),
    ...(beneficiary && { beneficiary }),
    ...(exchange && { beneficiary_exchange: exchange }),
  };
};

/** Parses the response to a withdrawal, or its record. */
const readSent = (response: unknown) => {
  const data = toRecordOrEmpty(response);
  return { ...toTransaction(data), client_order_id: toOptionalText(data.client_order_id) };
};
export type SentWithdrawal = ReturnType<typeof readSent>;

const failedStatuses: ReadonlySet<unknown> = new Set<DWRecordStatus>([
  'failed',
  'canceled',
  'returned',
  'tr_exception',
]);
/** Whether nothing was sent, or the coins were returned. */
export const hasFailed = ({ status }: Pick<SentWithdrawal, 'status'>): boolean => failedStatuses.has(status);

/**
 * Session that only verifies a withdrawal, and returns the request without sending it. `submitWithdrawal` sends it with `change`,
 * which stores the request first, to find its result if the response is lost.
 */
class WithdrawalVerification extends WithdrawSession {
  // The base class calls this with `send`, which sends the withdrawal after the last step of the verification. Here, the last step
  // is followed by a function that only returns `send` for later.
  protected override startSession(...[params, device, send]: Parameters<WithdrawSession['startSession']>) {
    super.startSession(params, device, (verification) => of(new VerifiedRequest(() => send(verification))));
  }
}

/** Verifies a withdrawal, and emits the request for `change` to send. Completes without a value if the user cancels. */
export const verifyWithdrawal = (
  withdrawal: Withdrawal,
  id: string,
): Observable<VerifiedRequest<SentWithdrawal>> =>
  requestVerification(WithdrawalVerification, (session, { deviceInfo }) =>
    session.start(bizParamsOf(withdrawal, id), deviceInfo),
  ).pipe(
    filter((result) => result instanceof VerifiedRequest),
    map(({ request }) => new VerifiedRequest(() => request().pipe(map(readSent)))),
  );

/** Finds a withdrawal after a lost response. Its record contains either the amount or what arrives after the fee. */
export const findWithdrawal = (
  { coin, amount, address, memo, receiver }: Withdrawal,
  sentRequest: SentRequest,
) => {
  const expectedFee = feeOf(coin, receiver !== undefined);
  // The fee may have changed since, so the one in the record is tried, too.
  const hasReceivedAmount = (record: SentWithdrawal) =>
    [expectedFee, record.fee].some(
      (fee) =>
        fee !== undefined && new SafeDecimal(record.amount).equals(receivedOf(amount, fee) ?? Number.NaN),
    );
  return sendQuery(
    `${hosts().walletApiHost}/transactions/`,
    {
      exchange: ExchangeID.VIZEDIR2,
      code: coin.currency,
      tx_type: 'WITHDRAW',
      // Only limits the response: `findCreatedRecord` compares the exact time.
      start_time: sentRequest.since - day,
      version: 'v2',
    },
    { authType: AuthType.Spot },
  ).pipe(
    map((transactions) => {
      const createdWithdrawal = findCreatedRecord(
        requireList(transactions, 'transactions')
          .map(readSent)
          // Replaces a received amount by the whole one, with which the records are compared.
          .map((record) => (hasReceivedAmount(record) ? { ...record, amount } : record)),
        sentRequest,
        { id: 'id', requestId: 'client_order_id', time: 'timestamp' },
        // For internal transfers, the server chooses the address and memo of the record.
        receiver ? { amount } : { amount, address, tag: memo || undefined },
      );
      // After a failed withdrawal, the user can send the same again: `CancelledSince` makes that a new request instead of a retry.
      return createdWithdrawal && hasFailed(createdWithdrawal)
        ? new CancelledSince(createdWithdrawal)
        : createdWithdrawal;
    }),
  );
};
