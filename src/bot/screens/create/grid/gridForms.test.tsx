/*
 * Opens the real creation page with test data and checks texts that depend on the pair or the kind
 * of grid. The two setup calls below run once, before any test opens a page.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { catalogueForTests } from '@/bot/screens/create/catalogueForTests';
import CreateBotDetails from '@/bot/screens/create/CreateBotDetails';

exchangeForTests();
catalogueForTests();

// Both rows open the same bot type, so the difference in the title can come from the pair alone.
test.each([
  ['FUN', 'On-chain grid'],
  ['BTC', 'Spot grid'],
])('the grid form for %s has the title "%s"', async (base, title) => {
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType: 'grid_v5',
    initSymbol: { base, quote: 'USDT' },
  });
  expect(await screen.findByRole('heading', { name: title })).toBeTruthy();
});

test.each([
  ['grid_v5', 1],
  // The server only estimates the results of long grids.
  ['gridShort', 0],
])('the suggestions for %s show %i estimated returns', async (botType, count) => {
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType,
    initSymbol: { base: 'BTC', quote: 'USDT' },
  });
  // Waits for a row that both kinds show. `queryAllByText` doesn't wait, so the expected count of
  // 0 would otherwise also match a page that is still loading.
  await screen.findByText('Profit per grid');
  expect(screen.queryAllByText('Estimated yearly return')).toHaveLength(count);
});

test('the form of a reverse grid, which invests and counts in the base coin, names the right coins', async () => {
  const initSymbol = { base: 'BTC', quote: 'USDT' };
  const user = await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType: 'gridShort',
    initSymbol,
  });
  await user.click(await screen.findByText('More settings'));
  expect(await screen.findByText('Use my USDT too')).toBeTruthy();
  // The section is already open after the wait above, so `getByText` finds the entry without
  // waiting.
  await user.click(screen.getByText('Stop-loss'));
  expect(await screen.findByText('Sell everything for BTC')).toBeTruthy();
});
