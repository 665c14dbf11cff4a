/*
 * Drives the account state through dispatched actions and compares two sources of the user id: one
 * waits for the restore and reports even a guest, the other reports later changes.
 */
import { expect, test, vi } from 'vitest';
import { dispatch } from '@/base/store/store';
import { AccountAction } from '../state/accountInfo';
import { accountDependency } from './accountDependency';

test('who is signed in is told once it is known, and then whenever it changes', () => {
  const early = vi.fn();
  const ids = vi.fn();
  const listening = accountDependency.registerUserId().subscribe(early);
  accountDependency.getUserId().subscribe(ids);
  expect(ids).not.toHaveBeenCalled();
  dispatch(AccountAction.init, {});
  expect(ids.mock.calls).toEqual([[undefined]]);
  expect(early).not.toHaveBeenCalled();

  dispatch(AccountAction.signIn, { userId: '1', apiKey: { key_id: 'bot', exchange: '', alias: '' } });
  dispatch(AccountAction.refreshInfo, { nickname: 'Ann' });
  dispatch(AccountAction.signOut);
  // Two calls for three actions: the new nickname leaves the id unchanged.
  expect(early.mock.calls).toEqual([['1'], [undefined]]);
  listening.unsubscribe();
  dispatch(AccountAction.signIn, { userId: '2' });
  expect(early).toHaveBeenCalledTimes(2);
});
