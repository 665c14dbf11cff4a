// Simulates the messages of the private stream.

import type { WebSocket } from '@fastify/websocket';

/** Channels of the private stream. */
export type Channel =
  /** Bots. */
  | 'hm_order'
  /** Manual orders. */
  | 'velkor_order'
  | 'velkor_trigger'
  /** Spot balances. */
  | 'balance'
  /** Deposits and withdrawals. */
  | 'velkor_wallet'
  /** The on-chain wallet. */
  | 'trelm_balance'
  | 'trelm_transaction';

interface Listener {
  /** Increases with each message, so that the app notices missed messages. */
  seq: number;
  sockets: Set<WebSocket>;
  /** Connections that only receive bots: each message is the record of one bot. */
  botSockets: Set<WebSocket>;
  /** Records that have changed since the last `flush`, and how to read their current state. */
  changedRecords: Map<string, { channel: Channel; read: () => unknown }>;
}

/** Sends changed records to signed-in users: one message for each record, however often it changed before the `flush`. */
export const createStream = () => {
  const listeners = new Map<string, Listener>();
  const messagesToLose = new Map<string, number>();

  const listenerOf = (userId: string): Listener => {
    const userListener = listeners.get(userId) ?? {
      seq: 0,
      sockets: new Set(),
      botSockets: new Set(),
      changedRecords: new Map(),
    };
    listeners.set(userId, userListener);
    return userListener;
  };
  /** Simulates a network that loses messages. Call it once for each message, as it counts them. */
  const countLostMessage = (channel: string) => {
    const remaining = messagesToLose.get(channel) ?? 0;
    if (remaining) messagesToLose.set(channel, remaining - 1);
    return remaining > 0;
  };

  return {
    /** Adds a connection to all channels. It responds to each ping with the number of the last message. */
    join: (userId: string, socket: WebSocket) => {
      const listener = listenerOf(userId);
      listener.sockets.add(socket);
      const sendPosition = () => socket.send(JSON.stringify({ channel: 'pong', seq: listener.seq }));
      socket.on('message', (text) => {
        if (String(text).includes('ping')) sendPosition();
      });
      socket.on('close', () => listener.sockets.delete(socket));
      sendPosition();
    },
    /** Adds a connection that only receives bots. It doesn't respond to pings, and its messages have no numbers. */
    joinBots: (userId: string, socket: WebSocket) => {
      const { botSockets } = listenerOf(userId);
      botSockets.add(socket);
      socket.on('close', () => botSockets.delete(socket));
    },
    /** Marks a record as changed. The next `flush` calls `read` and sends the result. */
    push: (userId: string, channel: Channel, id: string, read: () => unknown) => {
      listenerOf(userId).changedRecords.set(`${channel} ${id}`, { channel, read });
    },
    /** Sends the marked records. Routes call this after each request, and the exchange after due events. */
    flush: () => {
      for (const listener of listeners.values()) {
        const changedRecords = [...listener.changedRecords.values()];
        listener.changedRecords.clear();
        for (const { channel, read } of changedRecords) {
          listener.seq += 1;
          const { seq, sockets, botSockets } = listener;
          if (countLostMessage(channel) || sockets.size + botSockets.size === 0) continue;
          const data = read();
          for (const socket of sockets) socket.send(JSON.stringify({ channel, seq, data }));
          if (channel === 'hm_order') for (const socket of botSockets) socket.send(JSON.stringify(data));
        }
      }
    },
    /** Loses the next messages of a channel, as many as `times`. */
    lose: (channel: string, times: number) => {
      messagesToLose.set(channel, times);
    },
  };
};
