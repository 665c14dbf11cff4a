import type { Messages } from '../../phone/messages';

// Simulates the environment of the engine: timers, and a network that never responds. In `phone`, Node does this. The exports
// become the global `outside`, for `measurements.ts`, which also fires the timers.

interface Timer {
  at: number;
  ms: number;
  repeats: boolean;
}
type Work = () => void;

/** The engine's own `print`, which differs from the one of browsers. */
const engine = globalThis as unknown as { print: (text: string) => void };

/** Prints to the console. Calls of `print` by the app are messages, which are handled below. */
export const print = engine.print;
/** The engine's `setTimeout`, before the app gets the simulated one. */
const { setTimeout: engineTimeout } = globalThis;
/** Runs a function after pending promises. */
export const runSoon = (work: Work) => void engineTimeout(work, 0);

export const timers = new Map<number, Timer>();
let draws = 0;
export const drawCount = () => draws;

const listeners: { [Kind in keyof Messages]?: (message: Messages[Kind]) => void } = {
  timer: ({ id, ms, repeats }) => timers.set(id, { at: Date.now() + ms, ms, repeats }),
  clear: ({ id }) => timers.delete(id),
  drawn: () => {
    draws += 1;
  },
  error: ({ text }) => print(`Error: ${text}`),
};
engine.print = (text) => {
  // Each message follows a control character, see `phone/native/outside.ts`.
  const [kind, message] = JSON.parse(text.slice(text.indexOf('\u0001') + 1));
  listeners[kind as keyof Messages]?.(message as never);
};
