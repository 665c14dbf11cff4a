import { WebSocket } from 'ws';
import type { Engine, Listeners } from './engine';
import type { Messages } from './messages';

// Carries a phone's requests and live connections to its sandbox exchange.

type Part = 'request' | 'socket' | 'socketSend' | 'socketClose';

/** What is asked, whoever or whatever it is asked about. */
const questionOf = (url: string) => new URL(url).pathname.replaceAll(/[^/]*\d{3}[^/]*/g, '*');

const contentOf = (bytes: Buffer) => ({ text: bytes.toString(), base64: bytes.toString('base64') });
/** What a server says that is in trouble: no answer, and no refusal either. */
const failure = { status: 500, headers: [], ...contentOf(Buffer.from('Internal Server Error')) };

export const createNetwork = ({ tell }: Engine, origin: string, note: (text: string) => void) => {
  const atSandbox = (url: string) => url.replace(/^\w+:\/\/exchange\.test/, origin);
  const underWay = new Set<number>();
  const asked: string[] = [];
  let refused: string | undefined;
  const sockets = new Map<number, WebSocket>();
  let isConnected = true;

  const carry = async ({ url, method, headers, base64 }: Messages['request']) => {
    const body = base64 === undefined ? undefined : Buffer.from(base64, 'base64');
    if (!isConnected) throw new Error('The phone has no connection.');
    if (questionOf(url) === refused) return { ...failure, url };
    const reply = await fetch(atSandbox(url), { method, headers, body });
    const bytes = Buffer.from(await reply.arrayBuffer());
    // The exchange has acted, and the phone never hears of it.
    if (!isConnected) throw new Error('The phone has lost its connection.');
    if (!reply.ok) note(`${method} ${url}: ${reply.status}`);
    return { status: reply.status, url, headers: [...reply.headers], ...contentOf(bytes) };
  };

  const listeners: Pick<Listeners, Part> = {
    request: async (message) => {
      asked.push(questionOf(message.url));
      underWay.add(message.id);
      const reply = await carry(message).catch((error: Error) => `${message.url}: ${error.message}`);
      tell('answerRequest', message.id, reply);
      underWay.delete(message.id);
    },
    socket: ({ id, url, headers }) => {
      const emit = (name: string, data: object) => tell('emit', name, { id, ...data });
      if (!isConnected) return emit('websocketFailed', { message: 'The phone has no connection.' });
      const socket = new WebSocket(atSandbox(url), { headers });
      sockets.set(id, socket);
      socket.on('open', () => emit('websocketOpen', { protocol: '' }));
      socket.on('message', (data: Buffer, isBinary) => {
        const [type, encoding] = isBinary ? (['binary', 'base64'] as const) : (['text', 'utf8'] as const);
        emit('websocketMessage', { type, data: data.toString(encoding) });
      });
      socket.on('close', (code, reason) => emit('websocketClosed', { code, reason: String(reason) }));
      socket.on('error', ({ message }) => emit('websocketFailed', { message }));
    },
    socketSend: ({ id, text, base64 = '' }) => {
      const socket = sockets.get(id);
      if (socket?.readyState === WebSocket.OPEN) socket.send(text ?? Buffer.from(base64, 'base64'));
    },
    socketClose: ({ id }) => sockets.get(id)?.close(),
  };

  const dropLines = () => {
    for (const socket of sockets.values()) socket.terminate();
  };

  return {
    listeners,
    /** Phones lose their connection in tunnels, and find it again. */
    connect: (isThere: boolean) => {
      isConnected = isThere;
      if (!isThere) dropLines();
    },
    isBusy: () => underWay.size > 0,
    /** All questions so far. */
    asked: (): readonly string[] => asked,
    /** From now on, servers fail at this question, and only at this one. */
    refuse: (question?: string) => {
      refused = question;
    },
    stop: dropLines,
  };
};
