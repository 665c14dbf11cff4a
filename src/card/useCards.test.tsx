/*
 * Opens a card through `useCard`, changes its status on a simulated server and waits for the
 * periodic update to show it.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { cardForTests } from './cardForTests';
import { useCard } from './useCards';

test('an open page shows that the card was frozen on another device', async () => {
  const { sandbox, card_id } = await cardForTests();
  // Faked before rendering, so that the update interval of 15 seconds starts on the fake clock;
  // `setTimeout` stays real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const { result } = renderHook(() => useCard(card_id));
  await vi.waitFor(() => expect(result.current.card?.status).toBe('ACTIVE'));
  await sandbox.simulate('card/status', { card_id, status: 'FROZEN' });
  // Longer than the interval between updates.
  await vi.advanceTimersByTimeAsync(16_000);
  await vi.waitFor(() => expect(result.current.card?.status).toBe('FROZEN'));
  vi.useRealTimers();
});
