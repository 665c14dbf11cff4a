/*
 * Checks that a dismissed badge stays hidden when the hook mounts again, as the seen state
 * outlives the first mount in the storage.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { delay, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { useWalletTags } from './useWalletTags';

vi.mock('./getActivity', () => ({
  // Both tags have the type "card", so only the last one counts. The delay leaves renders without
  // data, in which an old badge could flash up.
  getActivity: () =>
    of({
      list: [
        { type: 'card', id: '0', text: 'Replaced by the next one' },
        { type: 'card', id: '1', text: 'New' },
      ],
    }).pipe(delay(10)),
}));

test('never shows a badge again that the user has seen, not even while loading', async () => {
  const first = renderHook(useWalletTags);
  await waitFor(() => expect(first.result.current.value?.card?.text).toBe('New'));
  act(() => void first.result.current.clearLocal('card', '1'));
  first.unmount();

  // Collects the badge of every render, as the final result alone would miss one that was shown
  // briefly.
  const shown: unknown[] = [];
  const { result } = renderHook(() => {
    const tags = useWalletTags();
    shown.push(tags.value?.card);
    return tags;
  });
  // Loaded, without a badge.
  await waitFor(() => expect(result.current.value).toEqual({}));
  expect(shown.filter(Boolean)).toEqual([]);
});
