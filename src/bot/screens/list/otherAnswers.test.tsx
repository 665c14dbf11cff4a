/*
 * Makes the simulated exchange answer in unusual ways, with figures, parts or known kinds missing,
 * and checks that the list still shows the bots without inventing values. Each test sets the kind
 * of answer before it renders, so that the first requests already get it.
 */
import { render, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { BotOrderList } from './BotOrderList';

const { turn } = exchangeForTests();

test('bots whose figures are missing stand in the list, and are not worth 0', async () => {
  await turn('answers', { kind: 'noFigures' });
  render(<BotOrderList />);
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Close,/ }).length).toBeGreaterThan(10));
  screen.getByRole('tab', { name: 'All (--)' });
  // Turns line breaks and non-breaking spaces into plain spaces, which the patterns below expect.
  const said = document.body.textContent?.replaceAll(/[^\S ]/g, ' ') ?? '';
  expect(said).toContain('Invested -- USDT');
  // Margin that was put in later is told only where there is any.
  const others = said.replaceAll(/Extra margin *0(\.00)? \w+/g, '');
  // Finds a zero that stands alone before a unit: " 0.00 USDT" matches, "10 USDT" doesn't.
  expect(others).not.toMatch(/NaN|undefined|null|[^\d.,]0(\.0+)? ?(USDT|BTC|%)/);
});

test('who has bots is not told that there are none', async () => {
  await turn('answers', { kind: 'missing' });
  render(<BotOrderList />);
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Close,/ }).length).toBeGreaterThan(10));
  expect(screen.queryByText('You have no running bots.')).toBeNull();
});

test('a bot of a new kind is listed with its money, and nothing can be done to it; a copy stays one', async () => {
  await turn('answers', { kind: 'newWords' });
  render(<BotOrderList />);
  const [note] = await screen.findAllByText(/doesn't know this kind of bot/);
  const card = note?.parentElement;
  // The first digit must not be 0, so an amount like "0.00" fails.
  await waitFor(() => expect(card?.textContent).toMatch(/Invested\s*[1-9][\d,.]* USDT/));
  expect(card?.querySelector('[role=button]')).toBeNull();
  await screen.findByText(/^Copied bot/);
  expect(screen.queryByText(/^Leading bot/)).toBeNull();
});
