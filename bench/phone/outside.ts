import type { Messages } from '../../phone/messages';

// Stands in for what is outside of the engine, where `phone` has Node: a clock, and a network that answers nothing.

interface Timer {
  at: number;
  ms: number;
  repeats: boolean;
}
type Work = () => void;

/** What the engine has of its own: browsers know another `print`. */
const engine = globalThis as unknown as { print: (text: string) => void };

export const tell = engine.print;
/** The app gets another one. */
const { setTimeout: soon } = globalThis;
/** Lets promises and others go on first. */
export const later = (work: Work) => void soon(work, 0);

export const timers = new Map<number, Timer>();
let draws = 0;
export const drawsSoFar = () => draws;

const listeners: { [Kind in keyof Messages]?: (message: Messages[Kind]) => void } = {
  timer: ({ id, ms, repeats }) => timers.set(id, { at: Date.now() + ms, ms, repeats }),
  clear: ({ id }) => timers.delete(id),
  drawn: () => {
    draws += 1;
  },
  error: ({ text }) => tell(`Error: ${text}`),
};
engine.print = (text) => {
  const [kind, message] = JSON.parse(text.slice(text.indexOf('\u0001') + 1));
  listeners[kind as keyof Messages]?.(message as never);
};
