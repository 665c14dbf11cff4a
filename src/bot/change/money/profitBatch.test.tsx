import { act, renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { useProfitBatchExtractor } from '@/bot/spare/useProfitBatchExtractor';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';

const bot = (hm_order_id: string, base: string, quote: string, grid_profit: string) => ({
  hm_order_id,
  hm_order_type: 'grid_v5',
  base,
  quote,
  hm_order_data: { grid_profit },
});
const list = (...results: object[]) => of({ results });

test('sums up the selected profits in USDT, and withdraws none twice after a lost response', async () => {
  // Prices are emitted in the next frame.
  vi.stubGlobal('requestAnimationFrame', (run: () => void) => setTimeout(run, 16));
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const get = vi.spyOn(Network, 'get');
  // Selected, too. As its profit can't fall, only the second bot can prove that the withdrawal succeeded.
  const botWithoutProfit = bot('3', 'LTC', 'USDT', '0');
  get.mockReturnValue(list(bot('1', 'BTC', 'USDT', '2.5'), bot('2', 'ETH', 'BTC', '0.01'), botWithoutProfit));
  // The response to the withdrawal is lost.
  const post = vi.spyOn(Network, 'post').mockReturnValue(throwError(() => ({ code: -1, isUnknown: true })));

  const { result } = renderHook(() => useProfitBatchExtractor('SPOT_GRID'));
  await waitFor(() => expect(result.current.orders).toHaveLength(3));
  // Selects all bots, then deselects the first.
  for (const id of ['1', '2', '3', '1']) act(() => result.current.toggle(id));
  // The second bot's profit is in BTC, whose price hasn't arrived yet.
  expect(result.current.total).toBeUndefined();
  act(() =>
    getGlobalQuotationSocketMgr()
      .getTickerWebSocket()
      // `WireTicker` explains the field names.
      .handleTickerData([{ e: 'velkor.v2', b: 'BTC', q: 'USDT', p: 60_000, u: 60_000, c: 0 }]),
  );
  // 0.01 BTC.
  await waitFor(() => expect(result.current.total).toBe(600));

  // The second bot is no longer listed. This counts as a profit of 0, which proves that the unanswered withdrawal succeeded.
  get.mockReturnValue(list(bot('1', 'BTC', 'USDT', '2.5'), botWithoutProfit));
  const outcome = await act(() => result.current.extract());
  expect(outcome.status).toBe('accepted');
  expect(post).toHaveBeenCalledOnce();
  expect(post.mock.calls[0]?.[0].data).toEqual({
    order_list: [
      { hm_order_id: '2', hm_order_type: 'grid_v5' },
      { hm_order_id: '3', hm_order_type: 'grid_v5' },
    ],
  });
  await waitFor(() => expect(result.current.orders).toHaveLength(2));
});
