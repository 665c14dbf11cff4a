import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { useFeed } from './actions';
import { useHotBotRankData } from './rankings/rankings';

/** `turn` changes the sandbox server, for example the form of its responses. */
const { turn } = exchangeForTests();
const bot = { id: '1001', type: 'grid_v5' };

// Responses are cached, so each kind of response uses another bot.
test.each([
  ['asEver', '1001'],
  ['endsWith0', '1002'],
  ['endsWithBlank', '1005'],
  ['endsWithNull', '1106'],
])('recognises the last page of actions with the response type %s', async (kind, id) => {
  await turn('answers', { kind });
  const { result } = renderHook(() => useFeed('actions', { ...bot, id }, true));
  await waitFor(() => expect(result.current.pages.listData).toBeDefined());
  expect(result.current.pages.hasMore).toBe(false);
});

test('a ranking without its numbers is complete, and shows no 0', async () => {
  await turn('answers', { kind: 'noFigures' });
  const { result, unmount } = renderHook(useHotBotRankData);
  await waitFor(() => expect(result.current.listData?.length).toBeGreaterThan(10));
  const [first] = result.current.listData ?? [];
  expect(first).toMatchObject({ gain: Number.NaN, copies: Number.NaN, startTime: Number.NaN });
  unmount();
});
