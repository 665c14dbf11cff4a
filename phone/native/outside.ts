import type { Messages, Reply } from '../messages';

// The engine's only way out is to print, its only way in is to be handed code.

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

/** Does what the native half would start: nobody above could catch what it throws. */
export const guard = (work: () => void) => {
  try {
    work();
  } catch (error) {
    sendError(error);
  }
};

const missing = new Set<string>();
/** Says once what the app has asked of the phone in vain. */
export const tellMissing = (text: string) => {
  if (!missing.has(text)) note(`This phone lacks ${text}`);
  missing.add(text);
};

/** A part of the phone of which only these functions matter. All others are there, do nothing, and are told. */
export const nativePart = (name: string, functions: object) =>
  new Proxy(functions, {
    get: (known, key) => {
      if (key in known || typeof key === 'symbol' || key === 'then' || key === 'toJSON')
        return Reflect.get(known, key);
      return () => tellMissing(`${name}.${key}`);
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
