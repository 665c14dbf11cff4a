import { map } from 'rxjs';
import { CancelledSince } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { requireList } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import { feeOf, receivedOf } from './fee';
import { hasFailed, type SentWithdrawal, toSentWithdrawal, type Withdrawal } from './withdrawal';

/** Whether the amount of a record is what arrives of the withdrawal after the fee. */
const isReceivedAmount = (
  { amount: recordedAmount, fee }: SentWithdrawal,
  withdrawal: Withdrawal,
): boolean => {
  const { coin, amount, receiver } = withdrawal;
  const displayedFee = feeOf(coin, receiver !== undefined);
  // The fee may have changed before the withdrawal arrived, so the one in the record is tried, too.
  return [displayedFee, fee].some((possibleFee) => {
    const receivedAmount = receivedOf(amount, possibleFee);
    return receivedAmount !== undefined && new SafeDecimal(recordedAmount).equals(receivedAmount);
  });
};

/** Searches for a withdrawal after a lost response. */
export const findWithdrawal = (withdrawal: Withdrawal, sentRequest: SentRequest) => {
  const { coin, amount, address, memo, receiver } = withdrawal;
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
      const records = requireList(transactions, 'transactions').map(toSentWithdrawal);
      const createdWithdrawal = findCreatedRecord(
        // Some records contain the amount after the fee. `findCreatedRecord` compares the whole one.
        records.map((record) => (isReceivedAmount(record, withdrawal) ? { ...record, amount } : record)),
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
