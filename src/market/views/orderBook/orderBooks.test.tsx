/*
 * Renders a futures order book against a sandbox that is started once and shared by the file. The
 * test waits for sell rows, taps one and checks the emitted price, then presses the side switcher
 * through a full cycle.
 */
import { NavigationContainer } from '@react-navigation/native';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { DeviceEventEmitter } from 'react-native';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { CloseCode } from '@/market/quotation/CloseCode';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { FuturesOrderBook } from './FuturesOrderBook';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin);
});
// The socket manager is global and isn't tied to the rendered component, so it is closed
// explicitly, and before the sandbox it uses.
afterAll(async () => {
  getGlobalQuotationSocketMgr().close(CloseCode.ByPaused);
  await sandbox.close();
});

/**
 * `precision: 2` makes 0.01 the smallest price step, which fits the two decimals that the row
 * pattern below requires.
 */
const bitcoin: ExchangeSymbol = {
  symbol: 'BTC.PERP/USDT',
  base: 'BTC.PERP',
  quote: 'USDT',
  baseDisplay: 'BTC',
  quoteDisplay: 'USDT',
  precision: 2,
  amount: 4,
  isSpot: false,
  originData: {},
};

test('a tapped price is sent to the order form, and the button switches between the sides', async () => {
  const user = userEvent.setup();
  const listener = vi.fn<(price: number) => void>();
  const subscription = DeviceEventEmitter.addListener('future_order_book', listener);
  render(<FuturesOrderBook symbol={bitcoin} height={300} />, { wrapper: NavigationContainer });
  // Rows are named by side, price and quantity: "Sell 67,000.00 0.5". Retry, as a price can disappear before the click.
  await vi.waitFor(async () => {
    // Throws while no row matches, which makes `waitFor` try again, as does the failed expectation
    // while nothing has been emitted.
    const [highest] = screen.getAllByRole('button', { name: /^Sell ?[\d,]+\.\d\d[ \d.]+$/ });
    if (highest) await user.click(highest);
    // The price, not the quantity.
    expect(listener.mock.lastCall?.[0]).toBeGreaterThan(1000);
  });
  subscription.remove();

  const switcher = () => screen.getByRole('button', { name: /shown$/ });
  const names = [];
  // Each name is read before the press, so the fourth one, after three presses, proves that the
  // cycle returns to its start.
  for (let press = 0; press < 4; press += 1) {
    names.push(switcher().getAttribute('aria-label'));
    await user.click(switcher());
  }
  expect(names).toEqual([
    'Both sides are shown',
    'Only buyers are shown',
    'Only sellers are shown',
    'Both sides are shown',
  ]);
});
