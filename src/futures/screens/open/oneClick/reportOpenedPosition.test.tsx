/*
 * Passes an accepted outcome to the handler from `reportOpenedPosition`, with fixed answers for
 * both requests, and checks that the toast has the plain text for an opened long position.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import * as toasts from '@/component/toast/toast';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { reportOpenedPosition } from './reportOpenedPosition';

test('reports a coin-margined position as opened if its displayed quantity rounds to 0', async () => {
  // The user buys BNB, which is traded as a sale of dollars. 5.89 dollars are 0.00998 BNB, displayed with two decimals.
  const order = {
    hm_order_id: '1',
    base: 'USDT.PERP',
    quote: 'BNB',
    side: 'SELL',
    quote_invest: '0.01',
    qty_short: '-5.89',
    active_position_avg_price: '0.00169491',
  };
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(transferOrderAPIToUI(order)));
  // Needed although no fee is shown: `forkJoin` emits nothing until both requests have answered.
  vi.spyOn(OneClickAPI, 'positionRecords').mockReturnValue(of({ rows: [], next: undefined }));
  const showToast = vi.spyOn(toasts, 'toast');
  const symbol = pairForTests('USDT.PERP/BNB');
  const displayedPair = pairForTests('BNB.PERP/USDT');
  // `side` is the displayed one, hence BUY for an order that is stored as SELL.
  reportOpenedPosition({ symbol, displayedPair, side: 'BUY' })({
    status: 'accepted',
    reply: { hm_order_id: '1' },
  });
  // The handler loads the fill before it reports, so the toast is awaited.
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledWith($st('future_trade_open_long_success')));
});
