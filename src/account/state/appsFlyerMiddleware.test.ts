/*
 * Dispatches account and language actions to the store while the middleware runs, and compares
 * what reaches a replaced `collect`.
 */
import { expect, test, vi } from 'vitest';
import { dispatch } from '@/base/store/store';
import { LANGUAGE_LOADED, localeData } from '@/base/texts/localeData';
import * as collector from '@/network/report/collector';
import { AccountAction } from './accountInfo';
import { appsFlyerMiddleware } from './appsFlyerMiddleware';

test("reports the user's id and language for install attribution", () => {
  // The stub keeps reports from being sent, and records them in order.
  const collect = vi.spyOn(collector, 'collect').mockReturnValue();
  const subscription = appsFlyerMiddleware();
  // Nothing is reported until the account's `uid` is known.
  dispatch(AccountAction.signIn, { userId: '1' });
  expect(collect).not.toHaveBeenCalled();
  dispatch(AccountAction.signIn, { userId: '1', uid: 7 });
  dispatch(LANGUAGE_LOADED, localeData.read());
  // Ends the effect before the comparison, so that it doesn't outlive the test.
  subscription.unsubscribe();
  // The user's id, and additional data.
  expect(collect.mock.calls.map(([{ data }]) => data)).toEqual([
    '1',
    { userid: '1', uid: 7 },
    { locale: 'en' },
  ]);
});
