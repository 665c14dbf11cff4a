import { setTimeout as wait } from 'node:timers/promises';
import { WebSocket } from 'ws';
import type { Engine, Listeners } from './engine';
import type { Messages } from './messages';

// Carries a phone's requests and live connections to its sandbox exchange, one after the other: their order never depends on how
// busy the machine is.

type Part = 'request' | 'socket' | 'socketSend' | 'socketClose';

/** The endpoint of a request, without the ids in its path. */
const endpointOf = (url: string) => new URL(url).pathname.replaceAll(/[^/]*\d{3}[^/]*/g, '*');

const contentOf = (bytes: Buffer) => ({ text: bytes.toString(), base64: bytes.toString('base64') });
const serverError = { status: 500, headers: [], ...contentOf(Buffer.from('Internal Server Error')) };

/**
 * The phone's clock stands still while a request is pending. After this many real milliseconds it continues without the response,
 * which only happens if the sandbox hangs.
 */
const maxDelay = 60_000;

/** Which endpoints fail: one, all, or none if undefined. */
export type Outage = string | 'all' | undefined;

/** Waits until everything that the sandbox has sent to a live connection is here: its pong comes last. */
const receive = (socket: WebSocket) =>
  new Promise<void>((resolve) => {
    if (socket.readyState !== WebSocket.OPEN) return resolve();
    const end = () => {
      socket.off('pong', end);
      socket.off('close', end);
      resolve();
    };
    socket.on('pong', end);
    socket.on('close', end);
    socket.ping();
  });

/** `note` prints a text in verbose mode. */
export const createNetwork = ({ notify }: Engine, origin: string, note: (text: string) => void) => {
  const atSandbox = (url: string) => url.replace(/^\w+:\/\/exchange\.test/, origin);
  const requested: string[] = [];
  const changes: string[] = [];
  let outage: Outage;
  const sockets = new Map<number, WebSocket>();
  let isConnected = true;
  let mustBreak: (() => boolean) | undefined;
  let pushes = 0;

  /** Requests and new live connections that `carryAll` has yet to send. */
  const pending: (() => Promise<unknown>)[] = [];

  const sendRequest = async ({ url, method, headers, base64 }: Messages['request']) => {
    const body = base64 === undefined ? undefined : Buffer.from(base64, 'base64');
    if (!isConnected) throw new Error('The phone has no connection.');
    // Reports for analytics repeat what the user has typed.
    if (method !== 'GET' && !url.includes('/reportHost/')) changes.push(`${url} ${body?.toString() ?? ''}`);
    if (outage === 'all' || endpointOf(url) === outage) return { ...serverError, url };
    const reply = await fetch(atSandbox(url), { method, headers, body });
    const bytes = Buffer.from(await reply.arrayBuffer());
    if (method !== 'GET' && mustBreak?.()) {
      mustBreak = undefined;
      isConnected = false;
    }
    // The exchange has acted, but its response is lost.
    if (!isConnected) throw new Error('The phone has lost its connection.');
    if (!reply.ok) note(`${method} ${url}: ${reply.status}`);
    return { status: reply.status, url, headers: [...reply.headers], ...contentOf(bytes) };
  };

  /** Opens a live connection. Resolves once it is open or has failed. */
  const connect = ({ id, url, headers }: Messages['socket']) =>
    new Promise<void>((resolve) => {
      const emit = (name: string, data: object) => notify('emit', name, { id, ...data });
      const socket = new WebSocket(atSandbox(url), { headers });
      sockets.set(id, socket);
      socket.on('open', () => {
        emit('websocketOpen', { protocol: '' });
        resolve();
      });
      socket.on('message', (data: Buffer, isBinary) => {
        pushes++;
        const [type, encoding] = isBinary ? (['binary', 'base64'] as const) : (['text', 'utf8'] as const);
        emit('websocketMessage', { type, data: data.toString(encoding) });
      });
      socket.on('close', (code, reason) => {
        sockets.delete(id);
        emit('websocketClosed', { code, reason: String(reason) });
        resolve();
      });
      // A "close" event follows, and resolves the promise.
      socket.on('error', ({ message }) => emit('websocketFailed', { message }));
    });

  const listeners: Pick<Listeners, Part> = {
    request: (message) => {
      requested.push(endpointOf(message.url));
      pending.push(async () => {
        // A text as the reply makes the request fail in the app.
        const reply = await sendRequest(message).catch((error: Error) => `${message.url}: ${error.message}`);
        notify('answerRequest', message.id, reply);
      });
    },
    socket: (message) => {
      if (isConnected) pending.push(() => connect(message));
      else notify('emit', 'websocketFailed', { id: message.id, message: 'The phone has no connection.' });
    },
    socketSend: ({ id, text, base64 = '' }) => {
      const socket = sockets.get(id);
      if (socket?.readyState === WebSocket.OPEN) socket.send(text ?? Buffer.from(base64, 'base64'));
    },
    socketClose: ({ id }) => sockets.get(id)?.close(),
  };

  const disconnect = () => {
    for (const socket of sockets.values()) socket.terminate();
  };

  return {
    listeners,
    /** Turns the phone's internet connection on or off. */
    connect: (isAvailable: boolean) => {
      isConnected = isAvailable;
      if (!isAvailable) disconnect();
    },
    /**
     * Loses the connection before the response of the next change for which `hasHappened` returns true. It is called after the
     * exchange has processed a change.
     */
    breakAfter: (hasHappened: () => boolean) => {
      mustBreak = hasHappened;
    },
    isConnected: () => isConnected,
    /** Sends everything that the app has requested so far, and waits for the responses. Returns whether there was anything. */
    carryAll: async () => {
      const isBusy = pending.length > 0;
      for (let work = pending.shift(); work; work = pending.shift())
        await Promise.race([work(), wait(maxDelay, undefined, { ref: false })]);
      return isBusy;
    },
    isBusy: () => pending.length > 0,
    /** Waits for what the sandbox has pushed so far. Returns whether there was anything. */
    receiveAll: async () => {
      const before = pushes;
      await Promise.all(Array.from(sockets.values(), receive));
      return pushes > before;
    },
    /** The endpoints of all requests so far. */
    requestedEndpoints: (): readonly string[] => requested,
    /** URL and body of each request so far that can change something, as text. */
    sentChanges: (): readonly string[] => changes,
    /** From now on, only this endpoint fails, or all of them. Without an argument, none fails anymore. */
    setOutage: (endpoints?: Outage) => {
      outage = endpoints;
    },
    stop: disconnect,
  };
};
