/*
 * Checks the prices that `HedgeEntryPrices` shows for the two grids of a hedge, by converting a
 * raw record and comparing the rendered text.
 */
import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { HedgeEntryPrices } from './HedgeEntryPrices';

setDependenciesForTests('http://localhost');

test('shows the entry price of one grid of a shared hedge, and the trigger price of the other', () => {
  const leg = { top: '120', bottom: '80', status: 'running' };
  const order = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_hedge_grid',
    base: 'ETH.PERP',
    quote: 'USDT',
    hm_order_data: {
      // The entry price is `open_init_price`, or `open_price` in records without it.
      long: { ...leg, open_price: '100', open_init_price: '101' },
      // Not started yet: `condition` is the trigger price.
      short: { ...leg, open_price: '0', condition: '110' },
    },
  });
  if (!order) throw new Error('This is no bot');
  const { container } = render(<HedgeEntryPrices order={order} />);
  // The long grid shows 101, not the 100 of `open_price`; the short one shows its `condition` of
  // 110 and a note. `[^\d]+` allows any wording before a price, but no other number.
  expect(container.textContent).toMatch(/^Long[^\d]+101\.00 USDTShort[^\d]+110\.00 USDT \(still waiting\)/);
});
