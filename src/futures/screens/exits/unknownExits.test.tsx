/*
 * Checks the sheet for a position whose exits could not be read from its record. It has to say so
 * and offer another attempt instead of a form, since empty fields would look as if no exits were
 * set.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { refreshActiveOrders, useActiveOrder } from '@/futures/oneClick/orderLists';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { openExitsOfPosition } from './openOneClickExits';

// Vitest moves this call above the imports, so the sheet also gets the mocks. The rest of the
// module stays real. The mocked refresh loads nothing, so the test can check just that it was
// called.
vi.mock('@/futures/oneClick/orderLists', async (load) => ({
  ...(await load<object>()),
  useActiveOrder: vi.fn(),
  refreshActiveOrders: vi.fn(),
}));

test('shows no empty fields while the existing exits are unknown', async () => {
  setDependenciesForTests('http://localhost');
  const pair = { base: 'BTC.PERP', quote: 'USDT' };
  const portfolio = [{ ...pair, side: 'BUY', qty_long: '1', qty_short: '0' }];
  // The exits are unknown because the record has no `tp_sl_params`.
  const record = { hm_order_id: '1', status: 'open', ...pair, hm_order_data: { portfolio } };
  const order = transferOrderAPIToUI(record);
  vi.mocked(useActiveOrder).mockReturnValue(order);
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(order));
  await screen.findByText(/isn't known yet/);
  expect(screen.queryByRole('button', { name: 'Set' })).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: /again/i }));
  expect(refreshActiveOrders).toHaveBeenCalled();
});
