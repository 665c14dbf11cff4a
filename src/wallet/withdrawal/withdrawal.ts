import { filter, map, type Observable, of } from 'rxjs';
import { AccountService } from '@/account/client/AccountService';
import { requestVerification } from '@/account/verification/requestVerification';
import { WithdrawSession } from '@/account/verification/transactions/withdrawSessions';
import { VerifiedRequest } from '@/change/change';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { type DWRecordStatus, toTransaction } from '@/wallet/history/transaction';
import type { TravelRuleBeneficiary, TravelRuleExchange } from '@/wallet/travelRule/travelRule';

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
export const toSentWithdrawal = (response: unknown) => {
  const data = toRecordOrEmpty(response);
  return { ...toTransaction(data), client_order_id: toOptionalText(data.client_order_id) };
};
export type SentWithdrawal = ReturnType<typeof toSentWithdrawal>;

const failedStatuses: ReadonlySet<unknown> = new Set<DWRecordStatus>([
  'failed',
  'canceled',
  'returned',
  'tr_exception',
]);
/** Whether nothing was sent, or the coins were returned. */
export const hasFailed = ({ status }: Pick<SentWithdrawal, 'status'>): boolean => failedStatuses.has(status);

/**
 * Verifies a withdrawal, and emits the request instead of sending it. `submitWithdrawal` sends it with `change`, which stores the
 * request first, to find its result if the response is lost.
 */
class WithdrawalVerification extends WithdrawSession {
  override start(bizParams: Fields, deviceInfo?: unknown) {
    this.startSession(bizParams, deviceInfo, ({ txn_id }) => {
      const send = () => AccountService.withdraw({ ...bizParams, txn_id }).pipe(map(toSentWithdrawal));
      return of(new VerifiedRequest(send));
    });
  }
}

/** Verifies a withdrawal, and emits the request for `change` to send. Completes without a value if the user cancels. */
export const verifyWithdrawal = (
  withdrawal: Withdrawal,
  id: string,
): Observable<VerifiedRequest<SentWithdrawal>> =>
  requestVerification(WithdrawalVerification, (session, { deviceInfo }) =>
    session.start(bizParamsOf(withdrawal, id), deviceInfo),
  ).pipe(filter((result) => result instanceof VerifiedRequest));
