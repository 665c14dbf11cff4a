/*
 * Checks against a sandbox server that a perpetual's ticker arrives under each id of the exchange,
 * through the version 2 and version 3 sockets alike. Each ticker is awaited from the socket rather
 * than pushed by the test. The sandbox has to start first, as its origin configures the
 * dependencies.
 */
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { CloseCode } from '@/market/quotation/CloseCode';
import { getGlobalQuotationSocketMgr as getVersion2Manager } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { injectQuotationDependency } from '@/market/quotation/quotationDependency';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { getGlobalQuotationSocketManager as getVersion3Manager } from '@/market/quotation/version3/getGlobalQuotationSocketManager';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { getTickerSocket } from './tickerSocket';

let sandbox: Sandbox;
beforeAll(async () => {
  // Node has no frames, in which tickers are usually emitted.
  vi.stubGlobal('requestAnimationFrame', (run: () => void) => setTimeout(run, 16));
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin);
});
afterAll(async () => {
  // Both managers are closed before the sandbox that they were pointed at.
  for (const manager of [getVersion2Manager(), getVersion3Manager()]) manager.close(CloseCode.ByPaused);
  await sandbox.close();
});

/** Both ids of the app's own exchange, and `undefined` for the default. */
const marketIds = ['velkor.v2', 'velkor.binance.swap', undefined];

test('finds perpetuals by both ids of the exchange, with both versions of the socket', async () => {
  // Read before the switch below, which changes what `getTickerSocket` returns.
  const version2 = getVersion2Manager().tickerWebSocket;
  // Selects version 3 for tickers, which `getTickerSocket` then returns.
  injectQuotationDependency({ enableWS3Channel: (channel) => channel === SubscribeEventType.ticker });
  const version3 = getTickerSocket();
  // Without this check, a switch that had no effect would let the loop test one socket twice.
  expect(version3).not.toBe(version2);
  for (const socket of [version2, version3])
    for (const market of marketIds) {
      // Rejects if the observable completes without a ticker. If none ever arrives, the test fails
      // by its timeout.
      const ticker = await firstValueFrom(socket.getTickerObservableByPair(market, 'BTC.PERP', 'USDT'));
      expect(ticker.latest).toBeGreaterThan(10_000);
    }
});
