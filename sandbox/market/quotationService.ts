import type { WebSocket } from '@fastify/websocket';
import type { Service, World } from '../core/service';

interface Pair {
  base?: string;
  quote?: string;
}

const isPairList = (data: unknown): data is Pair[] =>
  Array.isArray(data) && data.every((item) => typeof item === 'object' && item !== null);

const parse = (text: string): { channel?: unknown; data?: unknown } => {
  try {
    const message: unknown = JSON.parse(text);
    return typeof message === 'object' && message !== null ? message : {};
  } catch {
    return {};
  }
};

/** Keeps one client up to date: each subscription replaces the channel's earlier one. */
const serve = (socket: WebSocket, { clock, market }: World) => {
  let watched: string[] = [];
  const send = (channel: string, data: unknown) => socket.send(JSON.stringify({ channel, data }));

  const sendTickers = () => {
    const tickers = watched
      .map((base) => market.ticker(base, clock.now()))
      .filter((ticker) => ticker !== undefined);
    if (tickers.length)
      send(
        'tickers.price',
        tickers.map((t) => ({
          e: 'velkor.v2',
          b: t.base,
          q: t.quote,
          p: t.price,
          u: t.price,
          c: t.change,
          h: t.high,
          l: t.low,
          v: t.baseVolume,
          w: t.quoteVolume,
        })),
      );
  };

  socket.on('message', (text) => {
    const { channel, data } = parse(String(text));
    if (channel === 'ping') send('pong', { time: clock.now() });
    if (channel !== 'tickers.price' || !isPairList(data)) return;
    const isWholeMarket = data.some((item) => !item.base);
    const wanted = isWholeMarket ? market.pairs : data;
    watched = wanted.filter(({ quote }) => quote === 'USDT').map(({ base }) => base ?? '');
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
