/*
 * Renders a failing bot beside a working one, each in its own boundary, then rerenders the failed
 * row with other ids to check that it recovers, fails and recovers again.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { BotErrorBoundary } from './BotErrorBoundary';

const Card = ({ id }: { id: string }) => {
  if (id === 'odd') throw new Error('This bot is odd');
  return id;
};
const cardInBoundary = (id: string) => (
  <BotErrorBoundary id={id}>
    <Card id={id} />
  </BotErrorBoundary>
);

test('isolates a bot that fails to render, and renders the next one in a recycled row', async () => {
  // React logs errors even if a boundary catches them, which would clutter the test output.
  vi.spyOn(console, 'error').mockReturnValue();
  const { rerender } = render([
    <div key="1">{cardInBoundary('odd')}</div>,
    <div key="2">{cardInBoundary('first')}</div>,
  ]);
  screen.getByText(/could not be loaded/);
  screen.getByText('first');
  // The list reuses the row of the failed bot for others.
  for (const id of ['second', 'odd', 'third']) {
    // The constant key keeps the boundary mounted, so only its own reset can clear the error.
    rerender([<div key="1">{cardInBoundary(id)}</div>]);
    expect(screen.queryByText(id === 'odd' ? /could not be loaded/ : id)).not.toBeNull();
  }
});
