import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { CloseCode } from '@/market/quotation/CloseCode';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { injectQuotationDependency } from '@/market/quotation/quotationDependency';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { getGlobalQuotationSocketManager } from '@/market/quotation/version3/getGlobalQuotationSocketManager';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { getTickerSocket } from './tickerSocket';

let sandbox: Sandbox;
beforeAll(async () => {
  vi.stubGlobal('requestAnimationFrame', (run: () => void) => setTimeout(run, 16));
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin);
});
afterAll(async () => {
  for (const manager of [getGlobalQuotationSocketMgr(), getGlobalQuotationSocketManager()])
    manager.close(CloseCode.ByPaused);
  await sandbox.close();
});

const marketIds = ['velkor.v2', 'velkor.binance.swap', undefined];

test('a perpetual has its price under both names of the market, and after tickers moved to version 3', async () => {
  const older = getGlobalQuotationSocketMgr().tickerWebSocket;
  injectQuotationDependency({ enableWS3Channel: (channel) => channel === SubscribeEventType.ticker });
  const newer = getTickerSocket();
  expect(newer).not.toBe(older);
  for (const socket of [older, newer])
    for (const market of marketIds) {
      const ticker = await firstValueFrom(socket.getTickerObservableByPair(market, 'BTC.PERP', 'USDT'));
      expect(ticker.latest).toBeGreaterThan(10_000);
    }
});
