/*
 * Renders the sheet for a stop in percent with bots converted from records, and checks what
 * reaches the mocked `changePercentStop`. Each test sets `liveBot` before rendering, since the
 * sheet validates against that bot. The mocks are shared, so tests that count calls clear the
 * earlier ones first.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { changePercentStop } from '@/bot/change/stops/changePercentStop';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import StopPercent from './StopPercent';

/** Returns the bot with its current profit, which limits the stops. */
const { liveBot } = vi.hoisted(() => ({ liveBot: vi.fn<() => ExchangeOrder | undefined>() }));

vi.mock('@/bot/change/stops/changePercentStop', () => ({
  changePercentStop: vi.fn(() => Promise.resolve({ status: 'accepted' })),
}));
// Vitest moves `vi.mock` above the imports, so this factory can only use `liveBot` because
// `vi.hoisted` creates it before that.
vi.mock('@/bot/live/botsWithProfit', () => ({
  useBotWithProfit: liveBot,
  // The same mock serves the hook and the direct read, so the displayed state and the one
  // validated before sending agree.
  botWithProfit: () => ({ read: liveBot }),
}));
// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

/** Last argument of `changePercentStop`: a function that validates the stop again before sending. */
const anyValidation = expect.any(Function);

test('a stop-loss of a basket bot defaults to a loss, and can be set to a profit', async () => {
  // Records contain fractions: -0.2 is -20%. The field has no sign, as a button next to it selects loss or gain.
  const data = { stop_loss_percent: '-0.2', portfolio: [{ base: 'BTC' }] };
  const record = { hm_order_id: '1', hm_order_type: 'smart_rebalance', quote: 'USDT', status: 'open' };
  const order = convertToExchangeOrder({ ...record, hm_order_data: data });
  if (!order?.exchangeSROrder) throw new Error('This is no basket');
  // In percent. A stop-loss can lock in a profit of 5%, as it is below this.
  const basket = { ...order.exchangeSROrder, totalInvest: 400, totalProfitPercent: 8 };
  // Only the live bot gets the investment and the profit. The rendered `order` keeps what its
  // record contains.
  liveBot.mockReturnValue({ ...order, exchangeSROrder: basket });
  // `onDone` does nothing, so the sheet stays open after the first accepted change and a second
  // can be sent.
  render(<StopPercent order={order} side="stopLoss" onDone={() => {}} />);
  const field = screen.getByRole('textbox');
  expect(field).toHaveProperty('value', '20');
  // Throws if the text is missing, so this is a check too: a loss of 20% on the 400 invested is
  // 80.
  screen.getByText('-80.00 USDT');
  // The field has the focus from the start.
  await userEvent.keyboard('{Backspace}{Backspace}5');
  await userEvent.click(screen.getByText('Set stop-loss'));
  expect(changePercentStop).toHaveBeenLastCalledWith(order, 'stopLoss', '-5', anyValidation);
  // Changes only the sign. The typed 5 stays, so the next level is "5" instead of "-5".
  await userEvent.click(screen.getByLabelText('Loss. Tap for a gain'));
  await userEvent.click(screen.getByText('Set stop-loss'));
  expect(changePercentStop).toHaveBeenLastCalledWith(order, 'stopLoss', '5', anyValidation);
});

test('rejects a new stop while the profit is unknown', async () => {
  const data = { stop_loss_percent: '-0.2', portfolio: [{ base: 'BTC' }] };
  const record = { hm_order_id: '1', hm_order_type: 'smart_rebalance', quote: 'USDT', status: 'open' };
  const order = convertToExchangeOrder({ ...record, hm_order_data: data });
  if (!order) throw new Error('This is no basket');
  liveBot.mockReturnValue(undefined);
  // Drops the calls recorded so far, as the checks below count them. The mocked result stays, so a
  // removal is still accepted.
  vi.mocked(changePercentStop).mockClear();
  render(<StopPercent order={order} side="stopLoss" onDone={() => {}} />);
  await userEvent.clear(screen.getByRole('textbox'));
  await userEvent.type(screen.getByRole('textbox'), '5');
  await userEvent.click(screen.getByText('Set stop-loss'));
  expect(screen.getByText(/isn't known yet/)).toBeTruthy();
  expect(changePercentStop).not.toHaveBeenCalled();
  // Removing a stop is always possible.
  await userEvent.click(screen.getByText('Remove'));
  // Exactly one call also proves that the click on the save button sent nothing.
  expect(changePercentStop).toHaveBeenCalledExactlyOnceWith(order, 'stopLoss', '', anyValidation);
});

test('shows a price-based take-profit of a martingale, and can remove it', async () => {
  // The type marks 72000 as a price, so the sheet shows it as text instead of as a percentage to
  // edit.
  const data = { profit_stop: '72000', profit_stop_type: 'price', portfolio: [{ base: 'BTC.PERP' }] };
  const record = { hm_order_id: '1', hm_order_type: 'futures_martingale', quote: 'USDT', status: 'open' };
  const order = convertToExchangeOrder({ ...record, hm_order_data: data });
  if (!order) throw new Error('This is no martingale');
  liveBot.mockReturnValue(order);
  vi.mocked(changePercentStop).mockClear();
  render(<StopPercent order={order} side="takeProfit" onDone={() => {}} />);
  expect(screen.getByText(/72,000/)).toBeTruthy();
  await userEvent.click(screen.getByText('Remove'));
  // The empty level removes the stop, although it was set as a price.
  expect(changePercentStop).toHaveBeenCalledExactlyOnceWith(order, 'takeProfit', '', anyValidation);
});
