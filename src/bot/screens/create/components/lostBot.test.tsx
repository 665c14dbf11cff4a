/*
 * Checks that the notice about an unanswered bot request renders nothing at first, and appears
 * once a request under the lock key of new bots has lost its response.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { newBotLockKey } from '@/bot/create/startBot';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { UnansweredBotNotice } from './UnansweredBotNotice';

test('shows a notice about the previous bot after a lost response', async () => {
  setDependenciesForTests('http://localhost');
  const { container, unmount } = render(<UnansweredBotNotice />);
  expect(container.textContent).toBe('');
  // The notice is mounted anew below, after the response was lost.
  unmount();
  const resolveRequest = await simulateLostResponse(newBotLockKey, {});
  render(<UnansweredBotNotice />);
  expect((await screen.findByRole('status')).textContent).toMatch(/It may be running.*See my bots/);
  await resolveRequest();
});
