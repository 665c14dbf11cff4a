/*
 * Renders the hook twice for one account, as two cards would, saves a changed choice through the
 * first instance and checks the result in both. The first must have the new choice right after the
 * save, while the second may follow a little later.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { defaultConfig, useFGOrderConfig } from './cardFields';

exchangeForTests();

test('all cards show the fields that the user has chosen', async () => {
  dispatch(AccountAction.init, { userId: '10000001' });
  const cards = [renderHook(() => useFGOrderConfig()), renderHook(() => useFGOrderConfig())];
  const [first] = cards;
  expect(first?.result.current.config).toEqual(defaultConfig);
  await waitFor(() => expect(first?.result.current.isKnown).toBe(true));
  await act(async () => {
    await first?.result.current.updateConfig({ ...defaultConfig, note: false, avgPrice: true });
    await new Promise((drawn) => setTimeout(drawn));
  });
  // The choice must be current as soon as the change is complete: the next change sends all fields.
  expect(first?.result.current.config.note).toBe(false);
  // The second card made no change itself. It gets the new fields through the query that both
  // instances share under the same user id.
  await waitFor(() => {
    for (const { result } of cards)
      expect(result.current.config).toMatchObject({ note: false, avgPrice: true });
  });
});
