import type { Frame } from './layout';

// Messages from the engine, which runs the app, to the driver, which provides the clock, the network and the layout. The driver
// replies with the commands of `native/main.ts`, some of which pass a `Place` or `Reply`.

/** `x` and `y` are relative to the parent, `left` and `top` to the screen. */
export type Place = Frame & { left: number; top: number };

/** Response to a `request`. */
export interface Reply {
  status: number;
  url: string;
  headers: [string, string][];
  /** The body as text. */
  text: string;
  /** The same body, for binary data. */
  base64: string;
}

export interface Messages {
  /** Starts a timer. */
  timer: { id: number; ms: number; repeats: boolean };
  /** Stops a timer. */
  clear: { id: number };
  request: { id: number; method: string; url: string; headers: [string, string][]; base64?: string };
  socket: { id: number; url: string; headers: Record<string, string> };
  socketSend: { id: number; text?: string; base64?: string };
  socketClose: { id: number };
  /** The app has drawn something new. The message is empty: the driver requests the views. */
  drawn: object;
  /** An uncaught error. */
  error: { text: string; stack: string };
  /** Console output, opened links, and calls of missing native functions. */
  note: string;
  /** Result of a command. */
  answer: { id: number; value: unknown };
}
