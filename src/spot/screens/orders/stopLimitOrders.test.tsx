import { render, screen } from '@testing-library/react';
import { map } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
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
  expect(await screen.findByText('2026/06/01 00:00')).toBeTruthy();
  expect(screen.getByText('Filled')).toBeTruthy();
  // A purchase by value, from the account's demo data: records don't show whether all of the money was spent.
  expect(screen.getByText(/USDT filled$/)).toBeTruthy();
});

test('states which part of a cancelled stop-limit order was filled', async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  await sandbox.simulate('price', { coin: 'SOL', factor: 0.3 });
  await sandbox.simulate('clock', { shift: 5000 });
  const { get } = Network;
  // The sandbox fills these orders completely.
  vi.spyOn(Network, 'get').mockImplementation((request) =>
    get(request).pipe(
      map((response) =>
        request.url.endsWith('/orders/')
          ? JSON.parse(
              JSON.stringify(response)
                .replace('"status":"closed"', '"status":"canceled"')
                .replace('"filled_amount":"10"', '"filled_amount":"4"'),
            )
          : response,
      ),
    ),
  );
  render(<SpotOrderHistory symbol={pairForTests('BTC/USDT')} />);
  expect(await screen.findByText('Cancelled · 4 SOL filled')).toBeTruthy();
});
