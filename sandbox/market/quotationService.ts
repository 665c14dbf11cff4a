import { randomUUID } from 'node:crypto';
import type { WebSocket } from '@fastify/websocket';
import type { Service, World } from '../core/service';
import type { Pair, Ticker } from './market';

/** What a client sends. Nothing of it is certain. */
interface Message {
  action?: unknown;
  channel?: unknown;
  data?: unknown;
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

const parse = (text: string): Message => {
  try {
    const message: unknown = JSON.parse(text);
    return isRecord(message) ? message : {};
  } catch {
    return {};
  }
};

/** An item names one pair; an empty one stands for the whole market. */
const names = (item: unknown, { base, quote }: Pair) =>
  isRecord(item) && ((item.base === base && item.quote === quote) || (!item.base && !item.quote));

const toWire = (ticker: Ticker) => ({
  e: 'velkor.v2',
  b: ticker.base,
  q: ticker.quote,
  p: ticker.price,
  u: ticker.price,
  c: ticker.change,
  h: ticker.high,
  l: ticker.low,
  v: ticker.baseVolume,
  w: ticker.quoteVolume,
});

/** Keeps one client up to date: each subscription replaces the channel's earlier one. */
const serve = (socket: WebSocket, { clock, market }: World) => {
  const clientId = randomUUID();
  let watched: Pair[] = [];
  const send = (channel: string, data: unknown) => socket.send(JSON.stringify({ channel, data }));

  const sendTickers = () => {
    const tickers = watched.flatMap(({ base }) => market.ticker(base, clock.now()) ?? []);
    if (tickers.length) send('tickers.price', tickers.map(toWire));
  };

  socket.on('message', (text) => {
    const { action, channel, data } = parse(String(text));
    if (channel === 'ping') send('heartbeat', { clientId, time: clock.now() });
    if (channel !== 'tickers.price' || !Array.isArray(data)) return;
    const isNamed = (pair: Pair) => data.some((item) => names(item, pair));
    if (action === 'unsubscribe') watched = watched.filter((pair) => !isNamed(pair));
    if (action !== 'subscribe') return;
    watched = market.pairs.filter(isNamed);
    sendTickers();
  });
  const timer = setInterval(sendTickers, 1000);
  socket.on('close', () => clearInterval(timer));
};

/** The live prices, over a websocket. */
export const quotationService: Service = {
  hosts: ['webSocketHostV3'],
  register: (app, world) => {
    app.get('/', { websocket: true }, (socket) => serve(socket, world));
  },
};
