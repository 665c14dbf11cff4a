/*
 * Checks that the pair's total and the single cards agree on profit, fees of copied positions
 * included. The total and the two live profits are rendered together at one fixed price, then read
 * back from the screen in the order they are rendered.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { LiveProfit } from '@/futures/screens/oneClick/position/livePrices';
import { pairForTests } from '@/market/catalogue/pairForTests';
import * as tickers from '@/market/ticker/useTicker';
import { PairProfit } from './PairProfit';

test('the total profit of a pair is the sum of the profits on its position cards', () => {
  vi.spyOn(tickers, 'useTicker').mockReturnValue({ latest: 51_000 } as ReturnType<typeof tickers.useTicker>);
  // Both positions have 0.1 BTC, bought at 50,000.
  const leg = { base: 'BTC.PERP', side: 'BUY', leverage: '5', qty_long: '0.1', qty_short: '0' };
  // The sums fit together: 0.1 × 50,000 at 5x leverage takes 1,000 of margin, and 0.1 × (51,000 −
  // 50,000) gives the gain of 100.
  const amounts = { quote_invest: '1000', quote_amount: '1000', active_position_avg_price: '50000' };
  const record = { status: 'open', quote: 'USDT', hm_order_data: { ...amounts, portfolio: [leg] } };
  const [own, copied] = [
    { hm_order_id: '1' },
    { hm_order_id: '2', copy_type: 'copy_trade', share_ratio: '0.1' },
  ];
  const oneClick = [own, copied].map((more) => transferOrderAPIToUI({ ...record, ...more }));
  render(
    <>
      <PairProfit symbol={pairForTests('BTC.PERP/USDT')} manual={[]} oneClick={oneClick} isActive />
      {oneClick.map((order) => (
        <LiveProfit key={order.hm_order_id} order={order} isActive />
      ))}
    </>,
  );
  // The total, then the profit of each position: both gain 100, but the copy pays 10% of it to the leader.
  expect(screen.getAllByText(/^\+\d+\.?\d* /).map((text) => parseFloat(text.textContent))).toEqual([
    190, 100, 90,
  ]);
});
