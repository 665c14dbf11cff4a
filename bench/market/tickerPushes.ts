import { getDefaultExchange } from '@/market/quotation/exchanges';
import { jsonDeserializer } from '@/market/quotation/jsonDeserializer';
import { TickerWebsocketV3 } from '@/market/ticker/TickerWebsocketV3';
import { printResult } from '../printResult';
import { printCost } from '../timesOf';
import { somePairs, tickerFrame } from './frames';

const turns = 500;

/** Subscribers of a busy app: a list of 60 pairs, three cards of 200 pairs each, and three subscribers to the whole market. */
const openApp = (marketSize: number) => {
  // `() => {}`: subscriptions aren't sent to a server.
  const socket = new TickerWebsocketV3(() => {});
  const push = (frame: string) => socket.handleTickerData(jsonDeserializer({ data: frame })?.data);
  push(tickerFrame(marketSize, marketSize, 0));
  let emissions = 0;
  const count = () => {
    emissions += 1;
  };
  for (const { base, quote } of somePairs(60, marketSize))
    socket.getTickerObservableByPair(getDefaultExchange(), base, quote).subscribe(count);
  for (let i = 0; i < 3; i += 1) {
    socket.getTickerObservableBatchMap(somePairs(200, marketSize)).subscribe(count);
    socket.getTickerObservable().subscribe(count);
  }
  return { push, emissions: () => emissions };
};

/** Handles messages with prices of `count` pairs. `plain` only parses their JSON, for comparison. */
const pushes = (name: string, count: number, marketSize: number) => {
  const { push } = openApp(marketSize);
  const runs = count === marketSize ? 20 : turns;
  const frames = Array.from({ length: runs }, (_, turn) => tickerFrame(count, marketSize, turn + 1));
  return {
    work: { name, run: (i: number) => push(frames[i] ?? ''), runs },
    plain: { name: 'reading its text alone', run: (i: number) => JSON.parse(frames[i] ?? ''), runs },
  };
};

export const measureTickerPushes = () => {
  const small = pushes('push of 20 tickers, 1,500 pairs', 20, 1500);
  // The last argument of `printCost` is the limit: at most 12 times as long.
  printCost(small.work, small.plain, 12);
  const large = pushes('push of 20 tickers, 6,000 pairs', 20, 6000);
  // The same push may take at most twice as long in a market of four times the size.
  printCost(large.work, small.work, 2);
  const whole = pushes('push of 1,500 tickers', 1500, 1500);
  printCost(whole.work, whole.plain, 7);

  const { push, emissions } = openApp(1500);
  const before = emissions();
  push(tickerFrame(1500, 1500, 1));
  // 66 subscribers: 60 pairs, three cards and three for the whole market.
  printResult('emissions of a push of 1,500 tickers', (emissions() - before) / 66, 'a reader', { atMost: 1 });
};
