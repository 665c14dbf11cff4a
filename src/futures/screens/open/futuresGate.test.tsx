/*
 * Feeds the gate four stubbed accounts and checks both its answer and the navigation it
 * dispatches, so a right answer with the wrong page still fails.
 */
import { expect, test, vi } from 'vitest';
import * as account from '@/account/state/accountInfo';
import { checkTraderAccountEnable } from './futuresGate';

// The last column is the opened page: "[]" means that none opens.
test.each([
  ['a guest', {}, 'PERP', false, /Sign/],
  ['no futures account', { userId: '1' }, 'PERP', false, /CreateUnifiedPage/],
  ['no futures account, but a spot order', { userId: '1' }, 'SPOT', true, /^\[\]$/],
  ['a futures account', { userId: '1', isEnableManualAccount: true }, 'PERP', true, /^\[\]$/],
])('checks whether the user may trade: %s', (_name, info, type, mayTrade, openedPage) => {
  vi.spyOn(account.accountInfo, 'read').mockReturnValue(info);
  const dispatch = vi.fn();
  const navigation = { dispatch, getState: () => undefined };
  expect(checkTraderAccountEnable(navigation, type)).toBe(mayTrade);
  // Without a dispatch, the calls serialize to exactly "[]", hence the anchored pattern. The other
  // patterns match a page name anywhere in the JSON.
  expect(JSON.stringify(dispatch.mock.calls)).toMatch(openedPage);
  vi.restoreAllMocks();
});
