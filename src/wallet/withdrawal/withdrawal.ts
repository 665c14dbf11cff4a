import { filter, map, type Observable, of } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import { WithdrawSession } from '@/account/verification/transactions/withdrawSessions';
import { CancelledSince, VerifiedRequest } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { dataOf, requireList, textOf } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Fields, hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { type DWRecordStatus, toTransaction, type WalletCoin } from '@/wallet/terms';
import type { TravelRuleBeneficiary, TravelRuleExchange } from '@/wallet/travelRule/travelRule';
import { feeOf, receivedOf } from './fee';

/** Another user of the exchange. */
export interface InternalAccount {
  uid: string;
  nickname: string;
  head_path: string;
}

/** All that a user has chosen: what they see, confirm and send is this one record. */
export interface Withdrawal {
  coin: WalletCoin;
  /** All that leaves, as a decimal text. */
  amount: string;
  address: string;
  memo: string;
  /** Nobody for an address out on a chain. */
  receiver?: InternalAccount;
  beneficiary?: TravelRuleBeneficiary;
  exchange?: TravelRuleExchange;
}

/** What the proofs are about, and what is sent after them: the servers take nothing else. */
const bizParamsOf = (chosen: Withdrawal, client_order_id: string): Fields => {
  const { coin, amount, address, memo, receiver, beneficiary, exchange } = chosen;
  const common = {
    exchange: ExchangeID.VIZEDIR2,
    code: coin.currency,
    amount,
    google_code: '',
    note: '',
    client_order_id,
  };
  return {
    ...common,
    address,
    tag: memo,
    ...(receiver && { uid: receiver.uid }),
    ...(beneficiary && { beneficiary }),
    ...(exchange && { beneficiary_exchange: exchange }),
  };
};

/** What the servers say of a withdrawal, in their first answer or in its record. */
const readSent = (answer: unknown) => {
  const data = dataOf(answer);
  return { ...toTransaction(data), client_order_id: textOf(data.client_order_id) };
};
export type SentWithdrawal = ReturnType<typeof readSent>;

const ends: ReadonlySet<unknown> = new Set<DWRecordStatus>([
  'failed',
  'canceled',
  'returned',
  'tr_exception',
]);
/** Nothing has left, or it has come back. */
export const hasFailed = ({ status }: Pick<SentWithdrawal, 'status'>): boolean => ends.has(status);

/** Ends with the proofs, and leaves it to the change to send what they are about. */
class WithdrawalProof extends WithdrawSession {
  protected override startSession(...[about, device, act]: Parameters<WithdrawSession['startSession']>) {
    super.startSession(about, device, (passed) => of(new VerifiedRequest(() => act(passed))));
  }
}

/** Asks for the proofs; then the coins leave, once. It ends without a value when the user leaves the proofs. */
export const sendWithdrawal = (chosen: Withdrawal, id: string): Observable<VerifiedRequest<SentWithdrawal>> =>
  requestVerification(WithdrawalProof, (session, { deviceInfo }) =>
    session.start(bizParamsOf(chosen, id), deviceInfo),
  ).pipe(
    filter((end) => end instanceof VerifiedRequest),
    map(({ request }) => new VerifiedRequest(() => request().pipe(map(readSent)))),
  );

/** What came of a withdrawal whose answer was lost. Its record may tell what leaves, or what arrives. */
export const findWithdrawal = ({ coin, amount, address, memo, receiver }: Withdrawal, sent: SentRequest) => {
  const expectedFee = feeOf(coin, receiver !== undefined);
  // Fees change between two tries: the record's own one says what was taken then.
  const isWhatArrived = (record: SentWithdrawal) =>
    [expectedFee, record.fee].some(
      (fee) =>
        fee !== undefined && new SafeDecimal(record.amount).equals(receivedOf(amount, fee) ?? Number.NaN),
    );
  return question(
    `${hosts().walletApiHost}/transactions/`,
    {
      exchange: ExchangeID.VIZEDIR2,
      code: coin.currency,
      tx_type: 'WITHDRAW',
      start_time: sent.since - day,
      version: 'v2',
    },
    { authType: AuthType.Spot },
  ).pipe(
    map((reply) => {
      const found = findCreatedRecord(
        requireList(reply, 'transactions')
          .map(readSent)
          .map((record) => (isWhatArrived(record) ? { ...record, amount } : record)),
        sent,
        { id: 'id', ownId: 'client_order_id', time: 'timestamp' },
        // To another user it goes by an address that the servers know.
        receiver ? { amount } : { amount, address, tag: memo || undefined },
      );
      return found && hasFailed(found) ? new CancelledSince(found) : found;
    }),
  );
};
