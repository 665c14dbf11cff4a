import { expect, test, vi } from 'vitest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as toasts from '@/component/toast/toast';
import { OrderNotFilledError } from '@/wallet/conversion/findTrade';
import type { Sold } from '@/wallet/moveToUS/saleOrders';
import { reportSales } from './reportSales';

/** Error of a sale whose order was accepted, but can't be loaded. */
const orderNotFound = { code: -2 };
const rejection = { code: -1 };

// DOGE is sold for BTC, and that for USDT. `done` counts accepted orders.
test.each<[string, ChangeOutcome<Sold>, text: string]>([
  ['the response to the second order is lost', { status: 'unknown', done: 1 }, 'move_sold_unknown'],
  [
    'the first order is accepted, but missing in the records',
    { status: 'rejected', error: orderNotFound, done: 1 },
    'move_sold_unknown',
  ],
  ['the second order is rejected', { status: 'rejected', error: rejection, done: 1 }, 'move_sold_half'],
  [
    'the second order is not filled',
    { status: 'rejected', error: new OrderNotFilledError(), done: 2 },
    'move_sold_half',
  ],
])('says what is known if %s', (_case, saleOutcome, text) => {
  const toast = vi.spyOn(toasts, 'toast').mockReturnValue(undefined as never);
  reportSales({ status: 'accepted', reply: [{ coin: 'DOGE', saleOutcome }] });
  expect(toast.mock.lastCall?.[0]).toBe(text);
});
