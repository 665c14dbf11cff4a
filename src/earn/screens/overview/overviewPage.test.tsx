import { screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { ArbitrageBots } from './ArbitrageBots';
import EarnOverviewPage from './EarnOverviewPage';

sandboxAtNoonForTests();

const dollarsIn = (text: string | null) => Number(text?.replace(/[$,]/g, ''));

test('the total equals that of the assets page, and the sum of the lines', async () => {
  await openPageForTests({ Home: () => 'Home', EarnOverviewPage }, 'EarnOverviewPage');
  const names = [
    'Collateral less debt',
    'Staking',
    'Flexible savings',
    'Dual investment',
    'Arbitrage',
    'Lending',
  ];
  const lines = await Promise.all(names.map((name) => screen.findByText(name)));
  // The first amount on the page is the total; those of the lines follow.
  const [total = 0, ...parts] = screen
    .getAllByText(/^\$[\d,.]+$/)
    .slice(0, names.length + 1)
    .map(({ textContent }) => dollarsIn(textContent));
  expect(parts).toHaveLength(lines.length);
  // Each line is rounded down to the cent.
  const difference = total - parts.reduce((sum, part) => sum + part, 0);
  expect(difference).toBeGreaterThan(-0.001);
  expect(difference).toBeLessThan(0.01 * lines.length);
  // The notes on the profits of flexible savings and of dual investments.
  expect(await screen.findAllByText('Interest so far')).toHaveLength(2);
  const { bot_account } = await firstValueFrom(AssetAPILib.getBalancesFull('en'));
  // Despite its name, `bot_account` has all balances of the assets page, with all earn products in the group "lending".
  const lendingTotal = bot_account?.detail?.find(({ type }) => type === 'lending')?.total_in_usdt;
  expect(Number(lendingTotal) / total).toBeCloseTo(1, 2);
});

test('the share of a bot is unknown until the prices are loaded', async () => {
  const property = {
    arbitrage_orders: [{ hm_order_id: 'b1', base: 'BTC', quote: 'USDT', investment: '100' }],
  };
  // `totals` is calculated from the prices.
  const query = { isLoading: false, error: undefined, refetch: () => {} };
  const Bots = () => <ArbitrageBots property={property} totals={undefined} query={query} />;
  await openPageForTests({ Home: () => 'Home', EarnOverviewPage: Bots }, 'EarnOverviewPage');
  expect((await screen.findByText(/ of all$/)).textContent).toBe('-- of all');
});
