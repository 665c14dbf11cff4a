// Simulates the server's records of verified actions.

import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { minute } from '../core/spans';
import type { Account } from './accounts';
import { RejectedRequestError } from './RejectedRequestError';

interface VerifiedTransaction {
  id: string;
  account: Account;
  /** Action that the user has verified. */
  usage: string;
  /** Server time of the verification in milliseconds. */
  time: number;
}

/** Actions that need a verified transaction, as named by the app. Those with `trelm` belong to the on-chain wallet. */
export type Usage =
  | 'bind_biometric_keys'
  | 'bind_otp'
  | 'create_order'
  | 'gift_box_send'
  | 'issue_visa_ff_card'
  | 'master_card_set_auto_transfer_in'
  | 'master_card_transfer_in'
  | 'passkey_registration'
  | 'passkey_unbind'
  | 'query_pay_card'
  | 'set_anti_phishing_code'
  | 'trelm_approve'
  | 'trelm_swap'
  | 'trelm_transfer'
  | 'unbind_biometric_key'
  | 'update_pay_card_status'
  | 'visa_card_bind_pay'
  | 'visa_card_change_2fa_type'
  | 'visa_card_set_auto_transfer_in'
  | 'visa_card_set_pin'
  | 'visa_card_transfer_in'
  | 'visa_card_view_rewards'
  | 'withdraw';

const transactionsIn = oncePerWorld(() => new Map<string, VerifiedTransaction>());

/** Records a transaction after all its verification steps. */
export const recordVerifiedTransaction = (
  world: World,
  { id, account, usage }: Omit<VerifiedTransaction, 'time'>,
) => {
  transactionsIn(world).set(id, { id, account, usage, time: world.clock.now() });
};

/** Uses up a transaction. Rejects unknown and used ones, and those of other users or actions. */
export const consumeTransaction = (world: World, txnId: unknown, account: Account, usage: Usage) => {
  const transaction = transactionsIn(world).get(String(txnId));
  if (transaction?.account !== account || transaction.usage !== usage)
    throw new RejectedRequestError(49999901, 'invalid transaction');
  transactionsIn(world).delete(transaction.id);
};

const recentDuration = 5 * minute;

/** Ids of transactions verified in the last 5 minutes, for the few actions whose requests contain no transaction id. */
export const recentTransactions = (world: World, account: Account, usage: Usage): string[] =>
  [...transactionsIn(world).values()]
    .filter((transaction) => transaction.account === account && transaction.usage === usage)
    .filter(({ time }) => time > world.clock.now() - recentDuration)
    .map(({ id }) => id);
