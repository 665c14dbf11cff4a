import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { createOneClickSpotOrder } from '@/spot/oneClick/createOneClickSpotOrder';
import { OpenSpotOrders } from './OpenSpotOrders';

const { simulate } = shareExchangeForTests();

test("doesn't claim that there are no orders while one-click orders are loading", async () => {
  const symbol = pairForTests('LTC/USDT');
  const order = { symbol, side: 'BUY', orderType: 'ONE_CLICK', amount: '100', curPrice: 80 } as const;
  // The clock is frozen, so that the price can't move before it is raised above the order's limit. The order then stays open.
  await simulate('clock', { isFrozen: true });
  // "tap" is the id of the request.
  await firstValueFrom(createOneClickSpotOrder(order, { slippage: '0.0000001' }, 'tap'));
  await simulate('price', { coin: 'LTC', factor: 1.1 });
  await simulate('clock', { isFrozen: false });
  const path = '/tradingBotApiHost/spot_lite/orders/all_running';
  await simulate('faults', { path, kind: 'lateAnswer', delay: 1500, times: 1 });
  const { container } = render(<OpenSpotOrders symbol={symbol} />);
  const displayedTexts = new Set<string>();
  await waitFor(
    () => {
      displayedTexts.add(container.textContent);
      expect(container.textContent).toMatch(/100 USDT at the best price/);
    },
    { timeout: 8000 },
  );
  expect([...displayedTexts].join()).not.toContain('No open orders');
});

// `seen` is displayed beside the retry button, `later` after a successful retry.
test.each<[string, path: string, pair: string, seen: string | RegExp, later: string]>([
  // No order is open in this pair, so only the retry button is displayed.
  [
    'one-click orders',
    '/tradingBotApiHost/spot_lite/orders/all_running',
    'XRP/USDT',
    'Try again',
    'No open orders',
  ],
  // The one-click order of the first test is still open in this pair.
  ['manual orders', '/velkorSpotApiHost/open_orders/', 'LTC/USDT', /best price/, "That's all"],
])(
  'shows the other orders and a retry button if %s fail to load',
  async (_name, path, pair, seen, later) => {
    await simulate('faults', { path, kind: 'errorCode', times: 1 });
    // Removes the orders that an earlier test has loaded.
    notifyUserChange();
    render(<OpenSpotOrders symbol={pairForTests(pair)} />);
    const retryButton = await screen.findByRole('button', { name: 'Try again' }, { timeout: 9500 });
    await screen.findByText(seen);
    await userEvent.click(retryButton);
    await screen.findByText(later, {}, { timeout: 3000 });
    expect(screen.queryByText('Try again')).toBeNull();
  },
  15_000,
);
