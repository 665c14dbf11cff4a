import type { Messages, Reply } from '../messages';

// Connects the engine, which runs the app, with the driver: the Node process that has started the engine. Messages to the driver
// are printed, commands from it arrive as code.

declare const print: (text: string) => void;

/** Sends a message to the driver. The control character distinguishes it from other output. */
export const send = <Kind extends keyof Messages>(kind: Kind, data: Messages[Kind]) =>
  print(`\u0001${JSON.stringify([kind, data])}`);

/** Defines a global, or a property of `owner`, even if it is read-only. */
export const define = (name: string, value: unknown, owner: object = globalThis) =>
  Object.defineProperty(owner, name, { value, configurable: true, writable: true });

/** Sends a line that the driver prints in verbose mode. */
export const note = (text: string) => send('note', text);

export const sendError = (error: unknown) => {
  const { message = String(error), stack = '' } = error instanceof Error ? error : {};
  send('error', { text: message, stack });
};

/** Reports errors of callbacks, which would otherwise be lost. */
export const guard = (work: () => void) => {
  try {
    work();
  } catch (error) {
    sendError(error);
  }
};

const missing = new Set<string>();
/** Reports a missing native function once. */
export const reportMissing = (text: string) => {
  if (!missing.has(text)) note(`This phone lacks ${text}`);
  missing.add(text);
};

/** A native module with some working functions. All others do nothing, and are reported when they are called. */
export const nativePart = (name: string, functions: object) =>
  new Proxy(functions, {
    get: (known, key) => {
      // Promises look for `then`, and JSON for `toJSON`.
      if (key in known || typeof key === 'symbol' || key === 'then' || key === 'toJSON')
        return Reflect.get(known, key);
      return () => reportMissing(`${name}.${key}`);
    },
  });

let lastId = 0;
export const nextId = () => ++lastId;

interface PendingRequest {
  resolve: (reply: Reply) => void;
  reject: (error: Error) => void;
}
const pendingRequests = new Map<number, PendingRequest>();

/** Asks the driver to send an HTTP request. */
export const request = (message: Omit<Messages['request'], 'id'>) =>
  new Promise<Reply>((resolve, reject) => {
    const id = nextId();
    pendingRequests.set(id, { resolve, reject });
    send('request', { id, ...message });
  });

/** Called by the driver with the response, or with the message of an error. */
export const answerRequest = (id: number, reply: Reply | string) => {
  const pendingRequest = pendingRequests.get(id);
  pendingRequests.delete(id);
  if (typeof reply === 'string') pendingRequest?.reject(new Error(reply));
  else pendingRequest?.resolve(reply);
};
