import type { World } from '../core/service';
import { minute } from '../core/spans';
import { oncePerWorld } from '../user/oncePerWorld';
import type { Account } from './accounts';
import { Refusal } from './Refusal';

interface Passed {
  id: string;
  account: Account;
  /** What the user has confirmed with it. */
  usage: string;
  time: number;
}

/** The actions that need a transaction, as the app names them when it opens one. */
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

const passedIn = oncePerWorld(() => new Map<string, Passed>());

/** The account's user has given every proof that a transaction asks for. */
export const passTransaction = (world: World, { id, account, usage }: Omit<Passed, 'time'>) => {
  passedIn(world).set(id, { id, account, usage, time: world.clock.now() });
};

/** Refuses an action whose transaction was not passed, was passed for another one, or was used already. */
export const spendTransaction = (world: World, txnId: unknown, account: Account, usage: Usage) => {
  const passed = passedIn(world).get(String(txnId));
  if (passed?.account !== account || passed.usage !== usage)
    throw new Refusal(49999901, 'invalid transaction');
  passedIn(world).delete(passed.id);
};

const recently = 5 * minute;

/** What a user has just confirmed, for the few actions whose requests don't name their transaction. */
export const recentTransactions = (world: World, account: Account, usage: Usage): string[] =>
  [...passedIn(world).values()]
    .filter((passed) => passed.account === account && passed.usage === usage)
    .filter(({ time }) => time > world.clock.now() - recently)
    .map(({ id }) => id);
