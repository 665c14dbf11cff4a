import type { World } from '../core/service';
import { perWorld } from '../user/perWorld';
import type { Account } from './accounts';
import { Refusal } from './Refusal';

const passedIn = perWorld(() => new Map<string, Account>());

/** The account's user has given every proof that a transaction asks for. */
export const passTransaction = (world: World, txnId: string, account: Account) => {
  passedIn(world).set(txnId, account);
};

/** Refuses an action whose transaction was not passed, or was used already. */
export const spendTransaction = (world: World, txnId: unknown, account: Account) => {
  const passed = passedIn(world);
  if (passed.get(String(txnId)) !== account) throw new Refusal(49999901, 'invalid transaction');
  passed.delete(String(txnId));
};
