import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { useFeed } from './actions';
import { useHotBotRankData } from './rankings/rankings';

/** `simulate` changes the sandbox server, for example the form of its responses. */
const { simulate } = exchangeForTests();
const bot = { id: '1001', type: 'grid_v5' };

// Some servers end a list with the cursor "0", "" or null. Responses are cached, so each case uses another bot.
test.each([
  ['unchanged', '1001'],
  ['lastCursor0', '1002'],
  ['lastCursorBlank', '1005'],
  ['lastCursorNull', '1106'],
])('recognises the last page of actions with the response type %s', async (kind, id) => {
  await simulate('responses', { kind });
  // `true`: the list is visible. Hidden lists don't load.
  const { result } = renderHook(() => useFeed('actions', { ...bot, id }, true));
  await waitFor(() => expect(result.current.pages.listData).toBeDefined());
  expect(result.current.pages.hasMore).toBe(false);
});

test('shows a ranking whose response has no numbers, without replacing them by 0', async () => {
  await simulate('responses', { kind: 'missingNumbers' });
  const { result, unmount } = renderHook(useHotBotRankData);
  await waitFor(() => expect(result.current.listData?.length).toBeGreaterThan(10));
  const [first] = result.current.listData ?? [];
  expect(first).toMatchObject({ gain: Number.NaN, copies: Number.NaN, startTime: Number.NaN });
  unmount();
});
