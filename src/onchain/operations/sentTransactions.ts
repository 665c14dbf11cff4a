import { LocalStorage } from '@/base/store/LocalStorage';
import { currentValueOf } from '@/network/store/currentValueOf';
import { userChange$ } from '@/network/user/userChange';
import { isKnownNumber, toWholeTokens } from '@/onchain/amounts';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';
import { sentTransactionsKey } from '@/onchain/storedKeys';
import type { OperationChoices, OperationKind } from './choices';

interface SentDetails {
  /** Sent, approved or, for swaps, paid token. */
  token: WalletToken;
  /** In whole tokens. */
  amount: string;
  /** Received token of a swap. */
  bought?: WalletToken;
}

const maxStored = 50;

/**
 * Sent transactions by server id, stored across restarts: if the app doesn't recognize an approval in the history, the user has
 * to pay for another one.
 */
let cached: Map<string, SentDetails> | undefined;
// `clearTrelmData` removes the stored data at the same time.
userChange$.subscribe(() => {
  cached = undefined;
});
const sentTransactions = () =>
  (cached ??= new Map(currentValueOf(LocalStorage.getObject<[string, SentDetails][]>(sentTransactionsKey))));
const store = (tx_id: string, details: SentDetails) => {
  sentTransactions().set(tx_id, details);
  LocalStorage.setObject(sentTransactionsKey, [...sentTransactions()].slice(-maxStored));
};

/**
 * Stores the tokens of a swap, approval or transfer, as the server's history may contain only their symbols. Does nothing for
 * operations that replace a pending transaction.
 */
export const saveSentTransaction = (tx_id: string, choice: OperationChoices[OperationKind]): void => {
  if ('quote' in choice) {
    const { in_token: token, out_token: receivedToken, quote } = choice;
    store(tx_id, { token, amount: toWholeTokens(quote.in_amount, token.decimals), bought: receivedToken });
  } else if ('token' in choice) {
    const { token, amount } = choice;
    store(tx_id, { token, amount: toWholeTokens(amount, token.decimals) });
  }
};

const completeToken = (serverToken: WalletToken, storedToken: WalletToken | undefined) =>
  serverToken.token_address || !storedToken ? serverToken : storedToken;
const completeAmount = (serverAmount: string, storedAmount: string) =>
  isKnownNumber(serverAmount) ? serverAmount : storedAmount;

/** Completes a record of the history with the stored data of the transaction. */
export const completeSentRecord = (record: HistoryRecord): HistoryRecord => {
  const details = sentTransactions().get(record.tx_id);
  if (!details) return record;
  const { swap, approve, transfer_out } = record;
  const completePart = <Part extends { token: WalletToken; amount: string }>(part: Part | undefined) =>
    part && {
      ...part,
      token: completeToken(part.token, details.token),
      amount: completeAmount(part.amount, details.amount),
    };
  return {
    ...record,
    approve: completePart(approve),
    transfer_out: completePart(transfer_out),
    swap: swap && {
      ...swap,
      in_token: completeToken(swap.in_token, details.token),
      out_token: completeToken(swap.out_token, details.bought),
      in_amount: completeAmount(swap.in_amount, details.amount),
    },
  };
};
