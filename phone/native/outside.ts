import type { Messages, Reply } from '../messages';

// Connects the engine with the driver: messages to the driver are printed, commands from it arrive as code.

declare const print: (text: string) => void;

export const send = <Kind extends keyof Messages>(kind: Kind, data: Messages[Kind]) =>
  print(`\u0001${JSON.stringify([kind, data])}`);

export const define = (name: string, value: unknown, owner: object = globalThis) =>
  Object.defineProperty(owner, name, { value, configurable: true, writable: true });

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
      if (key in known || typeof key === 'symbol' || key === 'then' || key === 'toJSON')
        return Reflect.get(known, key);
      return () => reportMissing(`${name}.${key}`);
    },
  });

let lastId = 0;
export const nextId = () => ++lastId;

interface Question {
  resolve: (reply: Reply) => void;
  reject: (error: Error) => void;
}
const questions = new Map<number, Question>();

export const request = (message: Omit<Messages['request'], 'id'>) =>
  new Promise<Reply>((resolve, reject) => {
    const id = nextId();
    questions.set(id, { resolve, reject });
    send('request', { id, ...message });
  });

export const answerRequest = (id: number, reply: Reply | string) => {
  const question = questions.get(id);
  questions.delete(id);
  if (typeof reply === 'string') question?.reject(new Error(reply));
  else question?.resolve(reply);
};
