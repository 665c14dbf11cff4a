import { render, screen } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { SpotOrderHistory } from './SpotOrderHistory';

test('lists a stop-limit order as filled, with the time of its fill', async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  // The demo account has an order that sells SOL if its price falls by 40%.
  await sandbox.simulate('price', { coin: 'SOL', factor: 0.3 });
  // The price changes from the next second on.
  await sandbox.simulate('clock', { shift: 5000 });
  // The history contains the orders of all pairs. The page's pair only comes first in the filter.
  render(<SpotOrderHistory symbol={pairForTests('BTC/USDT')} />);
  // The time of the fill: the order was placed some days before.
  expect(await screen.findByText('06/01 00:00')).toBeTruthy();
  expect(screen.getByText('Filled')).toBeTruthy();
  // A purchase by value, from the account's demo data: records don't show whether all of the money was spent.
  expect(screen.getByText(/USDT filled$/)).toBeTruthy();
});
