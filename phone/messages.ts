import type { Frame } from './layout';

// What the engine tells the driver outside: it has no clock, no network and no layout of its own.

/** A view's frame within its parent, and its place on the screen. */
export type Place = Frame & { left: number; top: number };

export interface Reply {
  status: number;
  url: string;
  headers: [string, string][];
  text: string;
  base64: string;
}

export interface Messages {
  /** The app asks to be called after so many milliseconds. */
  timer: { id: number; ms: number; repeats: boolean };
  clear: { id: number };
  request: { id: number; method: string; url: string; headers: [string, string][]; base64?: string };
  socket: { id: number; url: string; headers: Record<string, string> };
  socketSend: { id: number; text?: string; base64?: string };
  socketClose: { id: number };
  /** There is something new on the screen. */
  drawn: object;
  /** Something was thrown that the app did not expect. */
  error: { text: string; stack: string };
  /** What the app does beside its pages: what it writes to its console, opens, or asks of the phone in vain. */
  note: string;
  /** What a command has returned. */
  answer: { id: number; value: unknown };
}
