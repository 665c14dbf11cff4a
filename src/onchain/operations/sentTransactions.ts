import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import { userChange$ } from '@/network/user/userChange';
import { convertWeiToEth, isKnown } from '@/onchain/amounts';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';
import { sentKey } from '@/onchain/trader/storedFollows';
import type { Choices, OperationKind } from './choices';

interface Sent {
  token: WalletToken;
  /** Whole tokens. */
  amount: string;
  bought?: WalletToken;
}

const maxStored = 50;

/** By the ids that the service gave them, also after a restart: an approval that nobody finds again is paid for twice. */
let kept: Map<string, Sent> | undefined;
userChange$.subscribe(() => {
  kept = undefined;
});
const sent = () => (kept ??= new Map(currentValueOf(LocalStorage.getObject<[string, Sent][]>(sentKey))));
const keep = (tx_id: string, about: Sent) => {
  sent().set(tx_id, about);
  LocalStorage.setObject(sentKey, [...sent()].slice(-maxStored));
};

/** Keeps what a transaction is about: the service's history may tell no more of a token than its symbol. */
export const keepSent = (tx_id: string, choice: Choices[OperationKind]): void => {
  if ('quote' in choice) {
    const { in_token: token, out_token: bought, quote } = choice;
    keep(tx_id, { token, amount: convertWeiToEth(quote.in_amount, token.decimals), bought });
  } else if ('token' in choice) {
    const { token, amount } = choice;
    keep(tx_id, { token, amount: convertWeiToEth(amount, token.decimals) });
  }
};

const whole = (told: WalletToken, known: WalletToken | undefined) =>
  told.token_address || !known ? told : known;
const figure = (told: string, known: string) => (isKnown(told) ? told : known);

/** A record of the history, with what is known here of a transaction that was sent from here. */
export const withSent = (record: HistoryRecord): HistoryRecord => {
  const about = sent().get(record.tx_id);
  if (!about) return record;
  const { swap, approve, transfer_out } = record;
  const given = <Part extends { token: WalletToken; amount: string }>(part: Part | undefined) =>
    part && { ...part, token: whole(part.token, about.token), amount: figure(part.amount, about.amount) };
  return {
    ...record,
    approve: given(approve),
    transfer_out: given(transfer_out),
    swap: swap && {
      ...swap,
      in_token: whole(swap.in_token, about.token),
      out_token: whole(swap.out_token, about.bought),
      in_amount: figure(swap.in_amount, about.amount),
    },
  };
};
