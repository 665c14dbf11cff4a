import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { createOneClickSpotOrder } from '@/spot/oneClick/createOneClickSpotOrder';
import { OpenSpotOrders } from './OpenSpotOrders';

const { turn } = shareExchangeForTests();

test('while one-click orders are not known yet, nobody says that there is no order', async () => {
  const symbol = pairForTests('LTC/USDT');
  const order = { symbol, side: 'BUY', orderType: 'ONE_CLICK', amount: '100', curPrice: 80 } as const;
  // It waits until the price is back, which may not fall first.
  await turn('clock', { isFrozen: true });
  await firstValueFrom(createOneClickSpotOrder(order, { slippage: '0.0000001' }, 'tap'));
  await turn('price', { coin: 'LTC', factor: 1.1 });
  await turn('clock', { isFrozen: false });
  const path = '/tradingBotApiHost/spot_lite/orders/all_running';
  await turn('faults', { path, kind: 'lateAnswer', delay: 1500, times: 1 });
  const { container } = render(<OpenSpotOrders symbol={symbol} />);
  const said = new Set<string>();
  await waitFor(
    () => {
      said.add(container.textContent);
      expect(container.textContent).toMatch(/100 USDT at the best price/);
    },
    { timeout: 8000 },
  );
  expect([...said].join()).not.toContain('No open orders');
});

test.each<[string, path: string, pair: string, seen: string | RegExp, later: string]>([
  [
    'one-click orders',
    '/tradingBotApiHost/spot_lite/orders/all_running',
    'XRP/USDT',
    'Try again',
    'No open orders',
  ],
  ['orders by hand', '/velkorSpotApiHost/open_orders/', 'LTC/USDT', /best price/, "That's all"],
])(
  'when %s can not be had, that is said, and the others are seen',
  async (_name, path, pair, seen, later) => {
    await turn('faults', { path, kind: 'errorCode', times: 1 });
    notifyUserChange();
    render(<OpenSpotOrders symbol={pairForTests(pair)} />);
    const again = await screen.findByRole('button', { name: 'Try again' }, { timeout: 9500 });
    await screen.findByText(seen);
    await userEvent.click(again);
    await screen.findByText(later, {}, { timeout: 3000 });
    expect(screen.queryByText('Try again')).toBeNull();
  },
  15_000,
);
