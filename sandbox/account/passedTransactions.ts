import type { World } from '../core/service';
import { perWorld } from '../user/perWorld';
import type { Account } from './accounts';
import { Refusal } from './Refusal';

interface Passed {
  id: string;
  account: Account;
  /** What the user has confirmed with it. */
  usage: string;
}

/** The actions that need a transaction, as the app names them when it opens one. */
type Usage =
  | 'bind_biometric_keys'
  | 'bind_otp'
  | 'create_order'
  | 'gift_box_send'
  | 'passkey_registration'
  | 'passkey_unbind'
  | 'set_anti_phishing_code'
  | 'trelm_approve'
  | 'trelm_swap'
  | 'trelm_transfer'
  | 'unbind_biometric_key'
  | 'withdraw';

const passedIn = perWorld(() => new Map<string, Passed>());

/** The account's user has given every proof that a transaction asks for. */
export const passTransaction = (world: World, { id, account, usage }: Passed) => {
  passedIn(world).set(id, { id, account, usage });
};

/** Refuses an action whose transaction was not passed, was passed for another one, or was used already. */
export const spendTransaction = (world: World, txnId: unknown, account: Account, usage: Usage) => {
  const passed = passedIn(world).get(String(txnId));
  if (passed?.account !== account || passed.usage !== usage)
    throw new Refusal(49999901, 'invalid transaction');
  passedIn(world).delete(passed.id);
};
