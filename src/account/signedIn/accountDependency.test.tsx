/*
 * Drives the store through a restore, a refresh, sign-outs and a sign-in, and compares what two
 * subscribers of `accountDependency` receive.
 */
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { accountDependency } from './accountDependency';

test('getUserId emits the user id once it is known, registerUserId also after each change of the user', () => {
  const registeredIds = vi.fn();
  const ids = vi.fn();
  const subscription = accountDependency.registerUserId().subscribe(registeredIds);
  accountDependency.getUserId().subscribe(ids);
  // Subscribing already checks the store once, so this needs an account that isn't initialized
  // yet.
  expect(ids).not.toHaveBeenCalled();
  // Restores the user of the last run.
  dispatch(AccountAction.init, { userId: '1' });
  expect(ids.mock.calls).toEqual([['1']]);
  expect(registeredIds.mock.calls).toEqual([['1']]);

  // Not a change of the user.
  dispatch(AccountAction.refreshInfo, { nickname: 'Ann' });
  dispatch(AccountAction.signOut);
  dispatch(AccountAction.signIn, { userId: '2', apiKey: { key_id: 'bot', exchange: '', alias: '' } });
  // The id is read at each emission, so the sign-out gives undefined.
  expect(registeredIds.mock.calls).toEqual([['1'], [undefined], ['2']]);
  subscription.unsubscribe();
  dispatch(AccountAction.signOut);
  // Still three: a live subscription would get a fourth call from the second sign-out.
  expect(registeredIds).toHaveBeenCalledTimes(3);
});
