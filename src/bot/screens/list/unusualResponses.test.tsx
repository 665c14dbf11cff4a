import { render, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import CloseSeveral from '@/bot/screens/change/close/CloseSeveral';
import { BotOrderList } from './BotOrderList';

/** `simulate('responses', …)` changes all responses. `sandbox/contracts/responseVariants.ts` explains the kinds. */
const { simulate } = exchangeForTests();

test('shows bots without figures as unknown instead of worthless', async () => {
  await simulate('responses', { kind: 'missingNumbers' });
  render(<BotOrderList />);
  // The demo user has more than ten running bots.
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Close,/ }).length).toBeGreaterThan(10));
  // The number of bots is unknown, too.
  screen.getByRole('tab', { name: 'All (--)' });
  // Replaces special whitespace, such as non-breaking spaces.
  const pageText = document.body.textContent?.replaceAll(/[^\S ]/g, ' ') ?? '';
  expect(pageText).toContain('Invested -- USDT');
  // An extra margin of 0 is excluded from the check, as it is a real value: the bot has none.
  const checkedText = pageText.replaceAll(/Extra margin *0(\.00)? \w+/g, '');
  // Neither raw values, nor a 0 in place of an unknown number.
  expect(checkedText).not.toMatch(/NaN|undefined|null|[^\d.,]0(\.0+)? ?(USDT|BTC|%)/);
});

test('shows bots whose status is missing', async () => {
  await simulate('responses', { kind: 'missing' });
  render(<BotOrderList />);
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Close,/ }).length).toBeGreaterThan(10));
  expect(screen.queryByText('You have no running bots.')).toBeNull();
});

test('lists bots of an unknown kind with their money, but without actions', async () => {
  await simulate('responses', { kind: 'unknownValues' });
  render(<BotOrderList />);
  const [note] = await screen.findAllByText(/doesn't know this kind of bot/);
  const card = note?.parentElement;
  await waitFor(() => expect(card?.textContent).toMatch(/Invested\s*[1-9][\d,.]* USDT/));
  expect(card?.querySelector('[role=button]')).toBeNull();
  // Bots with an unknown copy type count as copies, not as leaders.
  await screen.findByText(/^Copy trading/);
  expect(screen.queryByText(/^Leading bot/)).toBeNull();
});

test('does not offer to close bots of an unknown kind', async () => {
  await simulate('responses', { kind: 'unknownValues' });
  render(<CloseSeveral onDone={() => undefined} />);
  await waitFor(() => expect(screen.getAllByRole('checkbox').length).toBeGreaterThan(10), { timeout: 5000 });
  expect(screen.queryByText(/doesn't know this kind of bot/)).toBeNull();
});
