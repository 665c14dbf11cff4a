/*
 * Opens the page for USDT with the test exchange, checks that the bot links have distinct texts,
 * and follows one of them to a stub of the bot's page.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { useParams } from '@/base/route/useParams';
import FrozenBalancePage from './FrozenBalancePage';

exchangeForTests();

test('lists each bot that uses a coin under a unique name, and opens its page', async () => {
  const BotPage = () => `Bot ${useParams('gridProDetail')?.orderId}`;
  const pages = { Home: () => 'Home', FrozenBalancePage, gridProDetail: BotPage };
  const user = await openPageForTests(pages, 'FrozenBalancePage', { coin: 'USDT' });
  // The demo user of the sandbox has several bots with USDT, among them a hedge grid.
  const bots = await screen.findAllByRole('link', { name: /, since / });
  const names = bots.map(({ textContent }) => textContent);
  // A set drops duplicates, so two bots with the same text would make it smaller than the list.
  expect(new Set(names).size).toBe(names.length);
  await user.click(screen.getAllByRole('link', { name: /^Hedge grid/ })[0] ?? document.body);
  // Digits are required, so a link without an order id would fail as "Bot undefined".
  await screen.findByText(/^Bot \d+$/);
});
