import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import SpotStop from './SpotStop';

vi.mock('@/bot/change/stops/spotGridStops', async (load) => ({
  ...(await load<object>()),
  changeGridStop: vi.fn(() => Promise.resolve({ status: 'accepted' })),
}));
// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

/** Renders the form for a grid that waits for its trigger price of 60,000, at a current price of 70,000. */
const renderForm = (type: keyof typeof ChangeTriggerPriceType, stops: object = {}) => {
  const grid = { top: '90000', bottom: '40000', row: 20, trend: 'long', condition: '60000', ...stops };
  const record = { hm_order_id: '1', hm_order_type: 'gridV4', base: 'BTC', quote: 'USDT', status: 'open' };
  const order = convertToExchangeOrder({ ...record, hm_order_data: grid });
  if (!order) throw new Error('This is no grid');
  act(() =>
    getTickerSocket().handleTickerData([
      // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price.
      { e: 'velkor.v2', b: 'BTC', q: 'USDT', p: 70_000, u: 70_000, c: 0, h: 1, l: 1, v: 1, w: 1 },
    ]),
  );
  render(<SpotStop order={order} type={ChangeTriggerPriceType[type]} onDone={() => {}} />);
  const [field] = screen.getAllByRole('textbox');
  if (!field) throw new Error('Nothing can be typed');
  return { order, field };
};

test.each([
  // The last value is '1' if the price must rise to the new one, '-1' if it must fall. The grid only starts at its trigger price
  // of 60,000, so its stops are compared with that.
  ['stopProfit', '65000', 'Set take-profit', '1'],
  ['stopLoss', '55000', 'Set stop-loss', '-1'],
  // A new trigger price is compared with the current price of 70,000 instead.
  ['triggerPrice', '61000', 'Change the trigger price', '-1'],
] as const)(
  'sends the direction in which the price of a waiting grid reaches its new %s',
  async (name, price, button, direction) => {
    const { order, field } = renderForm(name);
    await userEvent.clear(field);
    await userEvent.type(field, price);
    await userEvent.click(screen.getByText(button));
    // The last two arguments are the success message, and a function that checks the current price again.
    expect(changeGridStop).toHaveBeenLastCalledWith(
      order,
      ChangeTriggerPriceType[name],
      expect.objectContaining({ price, direction }),
      expect.anything(),
      expect.any(Function),
    );
  },
);

test('sends a stop only if it differs from the current one, which can be removed', async () => {
  renderForm('stopLoss', { loss_stop: '55000' });
  const isDisabled = (name: string) =>
    screen.getByRole('button', { name }).getAttribute('aria-disabled') === 'true';
  expect([isDisabled('Set stop-loss'), isDisabled('Remove')]).toEqual([true, false]);
  // The field has the focus from the start.
  await userEvent.keyboard('{Backspace}1');
  expect(isDisabled('Set stop-loss')).toBe(false);
});
