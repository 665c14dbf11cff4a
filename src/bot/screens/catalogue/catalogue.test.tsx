/*
 * Tests the catalogue through its user interface: each test opens the page with the routes it
 * needs, taps entries by their visible names and checks what appears. All tests share one
 * simulated exchange, whose answers a test can replace before it opens the page.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { useParams } from '@/base/route/useParams';
import { BotCatalogue } from './BotCatalogue';

const { simulate } = exchangeForTests();

test('opens the form for dual investments with the settings of the selected entry', async () => {
  // Prints its route parameters as JSON, so the test can check what the catalogue passes on
  // without rendering the real form.
  const DualStrategyPage = () => JSON.stringify(useParams('DualStrategyPage'));
  const user = await openPageForTests({ BotCatalogue, DualStrategyPage }, 'BotCatalogue');
  await user.click(screen.getByRole('tab', { name: 'Dual' }));
  await user.click(screen.getByText('Sell higher'));
  expect(await screen.findByText(/"side":"DUAL_BASE"/)).toBeTruthy();
});

// On-chain grids start with a stock token.
test('lists on-chain grids under "Dual" for users with early access to stock tokens', async () => {
  // Has to come before the page opens, so that the first answer already grants access. The value
  // must be exactly `true`, as the hook compares strictly.
  await simulate('user/white_lists', { us_token_vip_range: true });
  const user = await openPageForTests({ BotCatalogue }, 'BotCatalogue');
  await user.click(screen.getByRole('tab', { name: 'Dual' }));
  expect(await screen.findByRole('button', { name: /^On-chain grid/ })).toBeTruthy();
});

test('shows popular kinds first, and the others after a tap', async () => {
  const user = await openPageForTests({ BotCatalogue }, 'BotCatalogue');
  // A function, because the headings have to be read again after the tap.
  const headings = () => screen.getAllByRole('heading').map(({ textContent }) => textContent);
  expect(headings()).toEqual(['Popular']);
  expect(screen.getByRole('button', { name: /^Martingale/ })).toBeTruthy();
  await user.click(screen.getByRole('button', { name: 'More kinds of bots' }));
  expect(headings()).toEqual(['Popular', 'Advanced', 'Following the price', 'More']);
  // "Martingale", and "Martingale smart trade" under "Following the price".
  expect(screen.getAllByRole('button', { name: /^Martingale/ })).toHaveLength(2);
});

test('offers to paste a link or to browse bots for copying', async () => {
  const BotRankPage = () => 'what others run';
  const user = await openPageForTests({ BotCatalogue, BotRankPage }, 'BotCatalogue');
  // Expects the sheet for pasting a link, which only signed-in users get; guests would go straight
  // to `BotRankPage`.
  await user.click(screen.getByRole('button', { name: /^Copy a bot/ }));
  expect(await screen.findByRole('textbox', { name: 'Link' })).toBeTruthy();
  await user.click(screen.getByRole('button', { name: 'Find bots' }));
  expect(await screen.findByText('what others run')).toBeTruthy();
});
