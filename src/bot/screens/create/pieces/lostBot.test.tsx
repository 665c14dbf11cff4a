/*
 * Renders the notice before and after a simulated lost answer to `newBot`: first it must be empty,
 * then tell that the bot may be running.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { newBot } from '@/bot/create/startBot';
import { simulateLostAnswer } from '@/change/recovery/lostForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { LostBot } from './LostBot';

test('shows a notice about the previous bot after a lost response', async () => {
  setDependenciesForTests('http://localhost');
  const { container, unmount } = render(<LostBot />);
  expect(container.textContent).toBe('');
  // With both renderings mounted, two notices could match, and `findByRole` fails on more than
  // one.
  unmount();
  const settle = await simulateLostAnswer(newBot, {});
  render(<LostBot />);
  expect((await screen.findByRole('status')).textContent).toMatch(/It may be running.*See my bots/);
  await settle();
});
