import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { accountDependency } from './accountDependency';

test('who is signed in is told once it is known, and then whenever it changes', () => {
  const early = vi.fn();
  const ids = vi.fn();
  const listening = accountDependency.registerUserId().subscribe(early);
  accountDependency.getUserId().subscribe(ids);
  expect(ids).not.toHaveBeenCalled();
  // The user of the last run is restored.
  dispatch(AccountAction.init, { userId: '1' });
  expect(ids.mock.calls).toEqual([['1']]);
  expect(early.mock.calls).toEqual([['1']]);

  dispatch(AccountAction.refreshInfo, { nickname: 'Ann' });
  dispatch(AccountAction.signOut);
  dispatch(AccountAction.signIn, { userId: '2', apiKey: { key_id: 'bot', exchange: '', alias: '' } });
  expect(early.mock.calls).toEqual([['1'], [undefined], ['2']]);
  listening.unsubscribe();
  dispatch(AccountAction.signOut);
  expect(early).toHaveBeenCalledTimes(3);
});
