/*
 * Checks which message follows an accepted order, depending on the state that is loaded for it.
 * One-click orders get this state from a callback, manual ones from the mocked `getSpotOrder`,
 * whose records pass through the real `convertSpotOrder`. Plain messages are read from the
 * `useToasts` list, detailed ones from the screen, which needs a rendered `OverlayHost`. The last
 * test calls `openOrderText` directly.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { navigate } from '@/base/route/navigation';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { useToasts } from '@/component/toast/toasts';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { convertSpotOrder } from './convertSpotOrder';
import { openOrderText } from './openOrderText';
import { getSpotOrder } from './orderRequests';
import { reportCoinOrder, reportSpotOrder } from './reportSpotOrder';

// Vitest moves `vi.mock` calls above the imports, so the imported modules already get the spies.
// Spreading the loaded module keeps its other exports real.
vi.mock('@/base/route/navigation', async (load) => ({ ...(await load<object>()), navigate: vi.fn() }));
vi.mock('./orderRequests', async (load) => ({ ...(await load<object>()), getSpotOrder: vi.fn() }));
beforeEach(() => setDependenciesForTests('http://localhost'));

const traded = { amount: 0.01, price: 70_000, fee: 0.7 };

// `reportCoinOrder` is for one-click orders, `reportSpotOrder` for manual ones.
test.each([
  ['is still open, or unknown', undefined, 'Order placed'],
  ['has ended without a fill', { ...traded, amount: 0 }, /^Nothing was traded/],
])('shows the matching message for an order that %s', async (_, filled, words) => {
  const toasts = renderHook(useToasts);
  // The last argument loads what was traded.
  reportCoinOrder({ symbol, side: 'BUY' }, () => of(filled))({ status: 'accepted', reply: {} });
  // The report ran outside `act`, so the hook's new result may only appear after a later render.
  await waitFor(() => expect(toasts.result.current.at(-1)?.text).toMatch(words));
});

// "You got" appears only if the fee reduces the received coin: 0.01 − 0.00001 = 0.00999 BTC, or
// 0.01 × 70,000 − 0.7 = 699.30 USDT. In the first case the fee is in USDT, so the bought 0.01 BTC
// stays whole.
test.each([
  ['BUY', {}, 'Bought 0.01 BTC', 'Fee 0.70 USDT', 'BTC'],
  // Some markets deduct the fee from the bought coins.
  [
    'BUY',
    { fee: 0.00001, feeCoin: 'BTC' },
    'Bought 0.01 BTC',
    'Fee 0.00001 BTC · You got 0.00999 BTC',
    'BTC',
  ],
  ['SELL', {}, 'Sold 0.01 BTC', 'Fee 0.70 USDT · You got 699.30 USDT', 'USDT'],
] as const)(
  'shows price and fee of a filled %s order with %j, and links to the received coin',
  async (side, fee, title, received, coin) => {
    render(<OverlayHost />);
    const filled = { ...traded, ...fee };
    act(() => reportCoinOrder({ symbol, side }, () => of(filled))({ status: 'accepted', reply: {} }));
    screen.getByText(title);
    screen.getByText(`At 70,000.00 USDT · ${received}`);
    await userEvent.click(screen.getByText(`See your ${coin}`));
    expect(navigate).toHaveBeenLastCalledWith('SpotCoinOverView', { coin });
  },
);

test('reports how much of a market order was filled', () => {
  const record = { id: '1', symbol: 'BTC/USDT', side: 'buy', type: 'market', status: 'closed' };
  // By itself this record looks completely filled, 0.02 of 0.02. Only the comparison with the
  // entered 15,000 USDT shows that money is left.
  const filled = { amount: '0.02', filled: '0.02', average: '70000', cost: '1400' };
  vi.mocked(getSpotOrder).mockReturnValue(of(convertSpotOrder({ ...record, ...filled })));
  render(<OverlayHost />);
  // Market purchases are entered in the quote coin. `amount` of the record is in the base coin.
  const order = { symbol, side: 'BUY', orderType: 'MARKET', amount: '15000' } as const;
  act(() => reportSpotOrder(order)({ status: 'accepted', reply: { id: '1' } }));
  // 13,600 USDT remain, far more than `partFillText` tolerates: its allowance for an unknown fee
  // is 0.5 %, here 75 USDT.
  expect(screen.getByText(/^Partly filled: 1,400.00 of 15,000.00 USDT · At 70,000/)).toBeTruthy();
});

// Purchases also lock the fee of 0.1 %.
test.each([
  ['limit', { price: '60000' }, 'Waits for 60,000.00 USDT. Reserved: 600.60 USDT'],
  // An open market order is still being filled, so it has no message of its own.
  ['market', {}, undefined],
  ['market', { price: '0', filled: '0.004' }, undefined],
])('for an open %s order with %j, shows: %s', async (type, more, text) => {
  const record = { id: '1', symbol: 'BTC/USDT', side: 'buy', status: 'open', amount: '0.01', filled: '0' };
  // `more` is spread last, so that a row can replace `filled`. The limit order reserves 0.01 ×
  // 60,000 × 1.001 = 600.60 USDT.
  vi.mocked(getSpotOrder).mockReturnValue(of(convertSpotOrder({ ...record, type, ...more })));
  const toasts = renderHook(useToasts);
  render(<OverlayHost />);
  act(() => reportSpotOrder({ symbol, side: 'BUY' }, 0.001)({ status: 'accepted', reply: { id: '1' } }));
  if (text) {
    screen.getByText(text);
    return;
  }
  expect(toasts.result.current.at(-1)?.text).toBe('Order placed');
  // `queryByText` returns null where `getByText` would throw, so it can prove absence.
  expect(screen.queryByText(/Reserved/)).toBeNull();
});

// The purchase locks 0.005 × 60,000 × 1.001 = 300.30 USDT. A missing rate becomes `NaN` and reads
// "--" instead of a sum that is too low. A sale locks the coins themselves, so the rate has no
// effect.
test.each([
  ['BUY', 0.001, 'Waits for 60,000.00 USDT. Reserved: 300.30 USDT'],
  ['BUY', undefined, 'Waits for 60,000.00 USDT. Reserved: --'],
  ['SELL', 0.001, 'Waits for 60,000.00 USDT. Reserved: 0.005 BTC'],
] as const)('explains a waiting %s order and its locked balance, with a fee of %s', (side, feeRate, text) => {
  expect(openOrderText({ symbol, side, price: 60_000, amount: '0.005', feeRate })).toBe(text);
});
