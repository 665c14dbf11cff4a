// Simulates the streams of live market data.

import { randomUUID } from 'node:crypto';
import type { WebSocket } from '@fastify/websocket';
import type { Service, World } from '../core/service';
import type { Feed } from './feed';
import { feedsV2, feedsV3 } from './feeds';
import { isJsonObject, type JsonObject } from './wire';

const parse = (text: string): JsonObject => {
  try {
    const message: unknown = JSON.parse(text);
    return isJsonObject(message) ? message : {};
  } catch {
    return {};
  }
};

/**
 * Handles the subscriptions of one client. Each one replaces the previous one of its channel, and is answered immediately.
 * With `hasHeartbeat`, pings are answered.
 */
const handleClient = (
  socket: WebSocket,
  { clock, market }: World,
  feeds: Map<string, Feed>,
  hasHeartbeat: boolean,
) => {
  const clientId = randomUUID();
  const stops = new Map<string, () => void>();
  const send = (channel: string, data: unknown) => socket.send(JSON.stringify({ channel, data }));

  socket.on('message', (text) => {
    const { action, channel, data } = parse(String(text));
    if (hasHeartbeat && action === 'ping') send('heartbeat', { client_id: clientId });
    const feed = feeds.get(String(channel));
    if (action !== 'subscribe' || !feed || !Array.isArray(data)) return;
    const name = String(channel);
    stops.get(name)?.();
    const items = data.filter(isJsonObject);
    // An empty list ends the subscription.
    if (!items.length) return;
    const read = feed.open(market, items);
    const push = () => {
      for (const message of read(clock.now())) send(name, message);
    };
    push();
    stops.set(name, clock.every(feed.period, push));
  });
  socket.on('close', () => {
    for (const stop of stops.values()) stop();
  });
};

/** Live prices by websocket. The app uses version 3 for the channels that have moved there, and version 2 for all others. */
export const quotationServiceV2: Service = {
  hosts: ['webSocketHost'],
  register: (app, world) => {
    app.get('/stream/v2', { websocket: true }, (socket) => handleClient(socket, world, feedsV2, false));
  },
};
export const quotationService: Service = {
  hosts: ['webSocketHostV3'],
  register: (app, world) => {
    app.get('/', { websocket: true }, (socket) => handleClient(socket, world, feedsV3, true));
  },
};
