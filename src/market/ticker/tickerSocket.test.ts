import { expect, test, vi } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { CloseCode } from '../quotation/CloseCode';
import { getGlobalQuotationSocketManager } from '../quotation/getGlobalQuotationSocketManager';
import { getGlobalQuotationSocketMgr } from '../quotation/getGlobalQuotationSocketMgr';
import { injectQuotationDependency } from '../quotation/quotationDependency';
import { SubscribeEventType } from '../quotation/SubscribeEventType';
import { getTickerSocket } from './tickerSocket';

const { ticker } = SubscribeEventType;

test('when the spot market moves to version 3, perpetuals keep their prices, and a late switch moves nobody', async () => {
  lendForTests('http://127.0.0.1:9');
  injectQuotationDependency({ enableWS3Channel: (channel) => channel === ticker });
  const [older, newer] = [getGlobalQuotationSocketMgr(), getGlobalQuotationSocketManager()];
  const pairs = ['BTC', 'BTC.PERP'].map((base) => ({ base, quote: 'USDT' }));
  const listener = vi.fn();
  const socket = getTickerSocket();
  const leave = socket.follow(pairs, listener);
  await Promise.resolve();
  const asked = [newer, older].map((manager) => JSON.parse(manager.latestSubParamMap.get(ticker) ?? '').data);
  expect(asked).toEqual([[pairs[0]], [{ ...pairs[1], market: 'velkor.binance.swap' }]]);

  injectQuotationDependency({ enableWS3Channel: () => false });
  newer.tickerWebSocket.handleTickerData([{ b: 'BTC', q: 'USDT', p: 1 }]);
  older.tickerWebSocket.handleTickerData([{ e: 'velkor.binance.swap', b: 'BTC.PERP', q: 'USDT', p: 2 }]);
  expect(listener).toHaveBeenCalledTimes(2);
  expect([...socket.collector(pairs)().values()].map(({ latest }) => latest)).toEqual([1, 2]);
  leave();
  for (const manager of [older, newer]) manager.close(CloseCode.ByPaused);
});
