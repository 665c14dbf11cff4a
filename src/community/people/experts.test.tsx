import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useExpertSearch } from './experts';

test('finds experts by name among introductions and posts', async () => {
  setDependenciesForTests('http://localhost');
  const get = vi.spyOn(Network, 'get').mockReturnValue(
    of({
      list: [
        // Bots, and users who aren't experts, are left out.
        { type: 'trading_bot', data: { user_id: 'bot', bot_name: 'Mira' } },
        { type: 'trading_bot_feed', data: { user_id: 'guest', nickname: 'Miro', is_kol: false } },
        { type: 'trading_bot_feed', data: { user_id: 'ada', nickname: 'Ada Admiral', is_kol: true } },
        { type: 'trading_bot_feed', data: { user_id: 'mira', nickname: 'Mira', is_kol: true } },
        { type: 'kol_info', data: { user_id: 'mira', nickname: 'Mira', introduction: 'Grids' } },
        // An invisible character doesn't count as a name.
        { type: 'kol_info', data: { user_id: 'nobody', nickname: '\u200B' } },
      ],
    }),
  );
  // `true`: enables the request.
  const { result, rerender } = renderHook(({ text }) => useExpertSearch(text, true), {
    initialProps: { text: ' MIR' },
  });
  await waitFor(() => expect(result.current.experts).not.toEqual([]));
  // "Ada Admiral" contains "mir", too, but names that start with it come first.
  expect(result.current.experts.map(({ id, introduction }) => [id, introduction])).toEqual([
    ['mira', 'Grids'],
    ['ada', ''],
  ]);
  rerender({ text: 'nobody else' });
  expect(result.current.experts).toEqual([]);
  // The list is loaded once, and filtered on the device.
  expect(get).toHaveBeenCalledTimes(1);
});
