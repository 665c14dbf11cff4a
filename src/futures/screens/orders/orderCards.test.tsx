/*
 * Checks what the cards show for orders, trigger orders and trend line orders, and which buttons
 * they offer. Most cases are about values that are missing, 0 or unknown, where a card must not
 * claim something wrong. Trigger orders pass through `toTriggerOrder` first, so these tests cover
 * that conversion together with the card. Each test calls `setDependenciesForTests` before it
 * renders.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, onTestFinished, test, vi } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import type { CustomFuturesOrder } from '@/futures/orders/customOrders';
import { cancelTrendsOrder, type FutureTrendOrder } from '@/futures/orders/trendOrders';
import { toTriggerOrder } from '@/futures/orders/triggerOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { OrderCard } from './OrderCard';
import { TrendCard } from './TrendCard';
import { TriggerCard } from './TriggerCard';

// Replaces only `cancelTrendsOrder`, so that a test can count its calls without cancelling
// anything. The rest of the module stays real, since the card needs its other exports too.
vi.mock(import('@/futures/orders/trendOrders'), async (load) => ({
  ...(await load()),
  cancelTrendsOrder: vi.fn<typeof cancelTrendsOrder>(),
}));

const symbol = 'BTC.PERP/USDT';

test('an exit of unknown kind is shown neither as take-profit nor as stop-loss', () => {
  setDependenciesForTests('http://localhost');
  // The position id makes this an exit. Selling at or below a price is a stop-loss for a long, so
  // the first render has a definite answer, and the second differs from it only in the position
  // side.
  const exit = {
    symbol,
    trigger_id: '1',
    trigger_position_id: '2',
    trigger_type: 'LESS_EQUAL',
    side: 'SELL',
  };
  const { rerender } = render(
    <TriggerCard order={toTriggerOrder({ ...exit, position_side: 'LONG' })} isEnded />,
  );
  expect(screen.getByText('Stop-loss of a long')).toBeTruthy();
  // Without a position side, a stop-loss can't be told from a take-profit.
  rerender(<TriggerCard order={toTriggerOrder({ ...exit, position_side: 'BOTH' })} isEnded />);
  expect(screen.queryByText(/Stop-loss|Take-profit/)).toBeNull();
});

// Months count from 0 in `Date.UTC`, so 5 is June. Title and value are joined without a space
// because `textContent` puts neighbouring texts directly together.
test.each([
  ['TRIGGERED', Date.UTC(2026, 5, 3), 'Triggered2026/06/03'],
  // Without a trigger time, the creation time must not be shown instead.
  ['TRIGGERED', 0, 'Triggered--'],
  // A cancelled exit was never triggered, so its card shows when it was created.
  ['CANCELED', Date.UTC(2026, 5, 3), 'Time2026/06/01'],
])('an exit that is %s and ended at %d shows "%s"', (origin_order_state, close_time, text) => {
  setDependenciesForTests('http://localhost');
  const exit = { symbol, trigger_id: '1', trigger_position_id: '2', side: 'SELL', position_side: 'LONG' };
  // Created on June 1 and ended on June 3: the date on the card tells which of the two fields it
  // was taken from.
  const order = toTriggerOrder({
    ...exit,
    origin_order_state,
    timestamp: Date.UTC(2026, 5, 1),
    close_time,
  });
  const { container } = render(<TriggerCard order={order} isEnded />);
  expect(container.textContent).toContain(text);
});

test('an order of unknown side is shown without one, and can only be cancelled', () => {
  setDependenciesForTests('http://localhost');
  const order: CustomFuturesOrder = {
    symbol,
    id: '1',
    side: 'BUY',
    type: 'LIMIT',
    position_side: 'BOTH',
    price: '40000',
    qty: '0.01',
    filled: '0',
    isOpen: true,
    isRejected: false,
    timestamp: 1,
    origin: {},
  };
  // A function, because the buttons have to be read anew after each `rerender`.
  const buttons = () => screen.getAllByRole('button').map(({ textContent }) => textContent);
  const { rerender } = render(<OrderCard order={order} />);
  expect(screen.getByText('Buy')).toBeTruthy();
  expect(buttons()).toContain('Edit');
  rerender(<OrderCard order={{ ...order, side: 'unknown' }} />);
  expect(screen.queryByText(/^(Buy|Sell)$/)).toBeNull();
  // Leaves out the link to the pair.
  expect(buttons().filter((text) => text && !text.startsWith('BTC'))).toEqual(['Cancel']);
  // In the history, an order that the exchange refused wasn't cancelled.
  rerender(<OrderCard order={{ ...order, isRejected: true }} isEnded />);
  screen.getByText('Rejected');
});

test('a trigger order with unknown values cannot be changed', () => {
  setDependenciesForTests('http://localhost');
  const order = { symbol, trigger_id: '1', side: 'BUY', position_side: 'BOTH', price: '40000' };
  // Ids of 0 mean that the order is no exit.
  const known = {
    type: 'limit',
    trigger_price_type: 'MARKPRICE',
    trigger_position_id: 0,
    trigger_order_id: '0',
  };
  // With all values known the order can be edited. Without this check, the missing button in the
  // loop below would prove nothing.
  const { rerender } = render(<TriggerCard order={toTriggerOrder({ ...order, ...known })} />);
  expect(screen.getByRole('button', { name: /^Edit/ })).toBeTruthy();
  // Values that the app doesn't support. The card must not replace them by a default such as "Market price".
  for (const unsupportedValue of [
    { type: 'ICEBERG' },
    { trigger_price_type: 'INDEXPRICE' },
    { trigger_type: 'TRAILING_ENTRY' },
    { callback_type: 'CALLBACK_TICKS' },
  ]) {
    // Each round spoils a single value of an order that could be edited, so a missing "Edit" is
    // due to that value alone.
    rerender(<TriggerCard order={toTriggerOrder({ ...order, ...known, ...unsupportedValue })} />);
    expect(screen.queryByRole('button', { name: /^Edit/ })).toBeNull();
    expect(screen.queryByText('Market price')).toBeNull();
  }
});

// Buying closes a short and selling closes a long. Selling on the short side adds to it, and with
// "BOTH" the order alone doesn't tell whether it closes.
test.each([
  ['BUY', 'SHORT', true],
  ['SELL', 'LONG', true],
  ['SELL', 'SHORT', false],
  ['SELL', 'BOTH', false],
])('shows whether a trigger order only closes: %s of %s', (side, position_side, isClosing) => {
  setDependenciesForTests('http://localhost');
  render(
    <TriggerCard
      order={toTriggerOrder({
        symbol,
        trigger_id: '1',
        side,
        position_side,
        origin_order_state: 'SUBMITTED',
      })}
    />,
  );
  // The string has to match the whole note, so a note without the part about closing isn't found.
  // Comparing with null gives the boolean that the row expects.
  expect(screen.queryByText('Not triggered · Closes only') !== null).toBe(isClosing);
});

test('treats 0 as not set: the exit closes the whole position and trails from any price', () => {
  setDependenciesForTests('http://localhost');
  const exit = { symbol, trigger_id: '1', trigger_position_id: '2', side: 'SELL', position_side: 'LONG' };
  const trailing = {
    trigger_type: 'TRAILING_UP_BACK',
    callback_type: 'CALLBACK_RATE',
    callback_value: '0.01',
  };
  const order = { ...exit, ...trailing, type: 'close', amount: '0', activation_price: '0' };
  render(<TriggerCard order={toTriggerOrder(order)} />);
  expect(screen.getByText('Whole position')).toBeTruthy();
  // The card shows an activation price as "≥ …".
  expect(screen.queryByText(/≥/)).toBeNull();
});

/**
 * `create_time` is 1 and not 0 for a reason: the card shows "--" for a time of 0, and the first
 * check below expects no "--" at all.
 */
const trendOrder: FutureTrendOrder = {
  symbol,
  hm_order_id: '1',
  side: 'BUY',
  monitor_type: 'LESS_EQUAL',
  monitor_price: '40000',
  status: 'waiting',
  strategy_status: 'waiting',
  create_time: 1,
  monitor_ts: 0,
};

test('shows that the state of a trend line order is unknown', () => {
  setDependenciesForTests('http://localhost');
  const { rerender } = render(<TrendCard order={trendOrder} />);
  expect(screen.queryByText('--')).toBeNull();
  rerender(<TrendCard order={{ ...trendOrder, strategy_status: 'unknown' }} />);
  // `getByText` throws on several matches, so this also checks that "--" stands in one place only.
  expect(screen.getByText('--')).toBeTruthy();
});

test('always asks for confirmation before cancelling a trend line order', async () => {
  setDependenciesForTests('http://localhost');
  // Turning off the confirmation for exits has no effect on these orders.
  SetAppPreferences('cancelTPSL', false);
  // The preference outlives the test. It is restored here even if an expectation fails, so that
  // later tests start with the confirmation on.
  onTestFinished(() => SetAppPreferences('cancelTPSL', true));
  // The question is not part of the card: without `OverlayHost` nothing would render it.
  render(
    <>
      <TrendCard order={trendOrder} />
      <OverlayHost />
    </>,
  );
  // The comma in the pattern matches only the button on the card, whose name goes on after
  // "Cancel", and not "Cancel order" in the question.
  await userEvent.click(screen.getByRole('button', { name: /^Cancel,/ }));
  const confirmButton = await screen.findByRole('button', { name: 'Cancel order' });
  expect(cancelTrendsOrder).not.toHaveBeenCalled();
  // There is no "Don't show this again".
  expect(screen.queryByRole('checkbox')).toBeNull();
  await userEvent.click(confirmButton);
  await waitFor(() => expect(cancelTrendsOrder).toHaveBeenCalledTimes(1));
});
