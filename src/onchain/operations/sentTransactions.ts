import { userChange$ } from '@/network/user/userChange';
import { convertWeiToEth, isKnown } from '../amounts';
import type { HistoryRecord } from '../records/ownWallet';
import type { WalletToken } from '../records/tokens';
import type { Choices, OperationKind } from './choices';

interface Sent {
  token: WalletToken;
  /** Whole tokens. */
  amount: string;
  bought?: WalletToken;
}

/** By the ids that the service gave them. */
const sent = new Map<string, Sent>();
userChange$.subscribe(() => sent.clear());

/** Keeps what a transaction is about: the service's history may tell no more of a token than its symbol. */
export const keepSent = (tx_id: string, choice: Choices[OperationKind]): void => {
  if ('quote' in choice) {
    const { in_token: token, out_token: bought, quote } = choice;
    sent.set(tx_id, { token, amount: convertWeiToEth(quote.in_amount, token.decimals), bought });
  } else if ('token' in choice) {
    const { token, amount } = choice;
    sent.set(tx_id, { token, amount: convertWeiToEth(amount, token.decimals) });
  }
};

const whole = (told: WalletToken, known: WalletToken | undefined) =>
  told.token_address || !known ? told : known;
const figure = (told: string, known: string) => (isKnown(told) ? told : known);

/** A record of the history, with what is known here of a transaction that was sent from here. */
export const withSent = (record: HistoryRecord): HistoryRecord => {
  const known = sent.get(record.tx_id);
  if (!known) return record;
  const { swap, approve, transfer_out } = record;
  const given = <Part extends { token: WalletToken; amount: string }>(part: Part | undefined) =>
    part && { ...part, token: whole(part.token, known.token), amount: figure(part.amount, known.amount) };
  return {
    ...record,
    approve: given(approve),
    transfer_out: given(transfer_out),
    swap: swap && {
      ...swap,
      in_token: whole(swap.in_token, known.token),
      out_token: whole(swap.out_token, known.bought),
      in_amount: figure(swap.in_amount, known.amount),
    },
  };
};
