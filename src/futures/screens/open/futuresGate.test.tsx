import { expect, test, vi } from 'vitest';
import * as account from '@/account/state/accountInfo';
import { checkTraderAccountEnable } from './futuresGate';

test.each([
  ['a guest', {}, 'PERP', false, /Sign/],
  ['no futures account', { userId: '1' }, 'PERP', false, /CreateUnifiedPage/],
  ['no futures account, but a spot order', { userId: '1' }, 'SPOT', true, /^\[\]$/],
  ['a futures account', { userId: '1', isEnableManualAccount: true }, 'PERP', true, /^\[\]$/],
])('%s', (_name, info, type, mayGoOn, page) => {
  vi.spyOn(account.accountInfo, 'read').mockReturnValue(info);
  const dispatch = vi.fn();
  const navigation = { dispatch, getState: () => undefined };
  expect(checkTraderAccountEnable(navigation, type)).toBe(mayGoOn);
  expect(JSON.stringify(dispatch.mock.calls)).toMatch(page);
  vi.restoreAllMocks();
});
