import { jsonDeserializer } from '@/market/quotation/jsonDeserializer';
import { TickerWebsocketV3 } from '@/market/ticker/TickerWebsocketV3';
import { printResult } from '../printResult';
import { tickerFrame } from './frames';

const megabytesInUse = () => {
  // Defined as the benchmarks run with `--expose-gc`.
  globalThis.gc?.();
  return process.memoryUsage().heapUsed / 1e6;
};

export const measureTickerMemory = () => {
  const start = megabytesInUse();
  // The benchmark has no server to send subscriptions to.
  const socket = new TickerWebsocketV3(() => {});
  /** Delivers new prices for `count` of the market's 3,000 pairs. Each `turn` has other prices. */
  const push = (count: number, turn: number) =>
    socket.handleTickerData(jsonDeserializer({ data: tickerFrame(count, 3000, turn) })?.data);
  push(3000, 0);
  const filled = megabytesInUse();
  printResult('memory of 3,000 tickers', filled - start, 'MB', { atMost: 5 });
  for (let turn = 1; turn <= 100_000; turn += 1) push(20, turn);
  printResult('its growth over 100,000 pushes', megabytesInUse() - filled, 'MB', { atMost: 1 });
  // Using the tickers here keeps them from being garbage-collected earlier.
  return socket.tickersOf().size;
};
