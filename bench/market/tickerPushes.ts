import { getDefaultExchange } from '@/market/quotation/exchanges';
import { jsonDeserializer } from '@/market/quotation/jsonDeserializer';
import { TickerWebsocketV3 } from '@/market/ticker/TickerWebsocketV3';
import { somePairs, tickerFrame } from './frames';
import { tellFigure, tellTime } from './tell';
import { timeOf } from './timeOf';

const turns = 500;

/** A busy app: a list of sixty pairs, three cards of two hundred, and three readers of the whole market. */
const openApp = (marketSize: number) => {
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

const measurePush = (count: number, marketSize: number) => {
  const { push } = openApp(marketSize);
  const frames = Array.from({ length: turns }, (_, turn) => tickerFrame(count, marketSize, turn + 1));
  const runs = count === marketSize ? 20 : turns;
  return {
    time: timeOf((i) => push(frames[i] ?? ''), runs),
    plain: { name: 'reading its text alone', time: timeOf((i) => JSON.parse(frames[i] ?? ''), runs) },
  };
};

export const measureTickerPushes = () => {
  const small = measurePush(20, 1500);
  tellTime('push of 20 tickers, 1,500 pairs', small.time, 0.3, small.plain);
  const large = measurePush(20, 6000);
  tellTime('push of 20 tickers, 6,000 pairs', large.time, 2 * small.time, large.plain);
  const whole = measurePush(1500, 1500);
  tellTime('push of 1,500 tickers', whole.time, 10, whole.plain);

  const { push, emissions } = openApp(1500);
  const before = emissions();
  push(tickerFrame(1500, 1500, 1));
  tellFigure('emissions of a push of 1,500 tickers', (emissions() - before) / 66, 'a reader', 1);
};
