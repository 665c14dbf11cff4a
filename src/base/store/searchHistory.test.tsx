/*
 * Seeds the storage, adds words through the history and checks the rendered order against the
 * stored one, which is its reverse.
 */
import { renderHook } from '@testing-library/react';
import { act } from 'react';
import { expect, test } from 'vitest';
import { currentValueOf } from '@/network/store/currentValueOf';
import { notifyUserChange } from '@/network/user/userChange';
import { LocalStorage } from './LocalStorage';
import { createSearchHistory } from './searchHistory';

test('returns the latest searches first without duplicates, and none after the user has changed', async () => {
  const key = 'KEY_TRY_SEARCH_HISTORY';
  LocalStorage.setObject(key, ['ETH', 'BTC', 'SOL']);
  // Keeps three searches, and stores the latest last.
  const words = createSearchHistory(key, 3);
  const { result } = renderHook(words.use);
  expect(result.current).toEqual(['SOL', 'BTC', 'ETH']);
  act(() => {
    words.add(' BTC ');
    words.add('');
    words.add('DOGE');
  });
  // ` BTC ` is trimmed and moves to the end, giving ETH, SOL, BTC; the empty text is ignored; DOGE
  // then pushes out ETH.
  expect(result.current).toEqual(['DOGE', 'BTC', 'SOL']);
  expect(currentValueOf(LocalStorage.getObject(key))).toEqual(['SOL', 'BTC', 'DOGE']);

  // Like a sign-out, which deletes the stored searches.
  LocalStorage.removeItem(key);
  // The history reads the storage again in a microtask, so `act` must be awaited.
  await act(async () => notifyUserChange());
  expect(result.current).toEqual([]);
});
