import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { createSocketSubject, type QuotationSocket } from '@/market/quotation/createSocketSubject';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { getTradesWebSocketObservable } from './priceStreams';

vi.mock('@/market/quotation/createSocketSubject', () => ({ createSocketSubject: vi.fn() }));

test('emits the recent trades of a pair, then each new one', () => {
  setDependenciesForTests('http://localhost');
  // The server sets `buyer_maker` for purchases.
  const trade = (origin_id: string, buyer_maker: boolean) => ({
    base: 'btc',
    quote: 'usdt',
    quantity: '2',
    origin_id,
    buyer_maker,
  });
  // The first message contains the recent trades. The second has no trades, and is ignored.
  const pushed = [{ data: { action: 'since', data: [trade('1', true)] } }, {}, { data: [trade('2', false)] }];
  vi.mocked(createSocketSubject).mockReturnValue(of(...pushed) as unknown as QuotationSocket);
  const received: unknown[] = [];
  getTradesWebSocketObservable('BTC', 'USDT').subscribe((trades) => received.push(trades));
  expect(received).toMatchObject([
    // `symobol` is the name of the returned field.
    [{ id: '1', symobol: 'BTC/USDT', side: 'buy', amount: '2' }],
    [{ id: '2', side: 'sell' }],
  ]);
  expect(vi.mocked(createSocketSubject).mock.lastCall?.[0]).toMatch(/\/webSocketHost\/stream$/);
});
