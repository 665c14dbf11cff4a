import type { WebSocket } from '@fastify/websocket';

/** What the private stream tells of. */
export type Channel =
  | 'hm_order'
  | 'velkor_order'
  | 'velkor_trigger'
  | 'balance'
  | 'velkor_wallet'
  | 'trelm_balance'
  | 'trelm_transaction';

interface Listener {
  /** One more with each message: a gap tells the app that it has missed something. */
  seq: number;
  sockets: Set<WebSocket>;
  /** Connections that hear of bots alone: each message is a bot's record. */
  botSockets: Set<WebSocket>;
  /** Records that have changed since the last sending, and how to read them as they are by then. */
  news: Map<string, { channel: Channel; read: () => unknown }>;
}

/** Tells signed-in users what has changed: one message a record, however often it changed meanwhile. */
export const createStream = () => {
  const listeners = new Map<string, Listener>();
  const lost = new Map<string, number>();

  const listenerOf = (userId: string): Listener => {
    const known = listeners.get(userId) ?? {
      seq: 0,
      sockets: new Set(),
      botSockets: new Set(),
      news: new Map(),
    };
    listeners.set(userId, known);
    return known;
  };
  /** A network that swallows the next messages of a channel. */
  const isLost = (channel: string) => {
    const left = lost.get(channel) ?? 0;
    if (left) lost.set(channel, left - 1);
    return left > 0;
  };

  return {
    join: (userId: string, socket: WebSocket) => {
      const listener = listenerOf(userId);
      listener.sockets.add(socket);
      const tellPlace = () => socket.send(JSON.stringify({ channel: 'pong', seq: listener.seq }));
      socket.on('message', (text) => {
        if (String(text).includes('ping')) tellPlace();
      });
      socket.on('close', () => listener.sockets.delete(socket));
      tellPlace();
    },
    joinBots: (userId: string, socket: WebSocket) => {
      const { botSockets } = listenerOf(userId);
      botSockets.add(socket);
      socket.on('close', () => botSockets.delete(socket));
    },
    /** Notes that a record has changed; it is sent as it stands once all that happens at this time is done. */
    push: (userId: string, channel: Channel, id: string, read: () => unknown) => {
      listenerOf(userId).news.set(`${channel} ${id}`, { channel, read });
    },
    flush: () => {
      for (const listener of listeners.values()) {
        const news = [...listener.news.values()];
        listener.news.clear();
        for (const { channel, read } of news) {
          listener.seq += 1;
          const { seq, sockets, botSockets } = listener;
          if (isLost(channel) || sockets.size + botSockets.size === 0) continue;
          const data = read();
          for (const socket of sockets) socket.send(JSON.stringify({ channel, seq, data }));
          if (channel === 'hm_order') for (const socket of botSockets) socket.send(JSON.stringify(data));
        }
      }
    },
    lose: (channel: string, times: number) => {
      lost.set(channel, times);
    },
  };
};
