import { readFileSync } from 'node:fs';
import { createInterface } from 'node:readline';
import { createContext, runInContext } from 'node:vm';

// Replaces the phones' engine by Node if PHONE_ENGINE isn't set. Runs a file, or else each line of the input, all in the same
// context.

const [file] = process.argv.slice(2);

const world = createContext({
  print: (text) => process.stdout.write(`${text}\n`),
  HermesInternal: {
    // React Native then uses the engine's promises instead of its own.
    hasPromise: () => true,
    enablePromiseRejectionTracker: ({ onUnhandled }) =>
      process.on('unhandledRejection', (error) => onUnhandled(0, error)),
  },
  atob,
  btoa,
});
/** Created inside the context, so that its arrays are instances of the context's classes. */
const addEncoder = runInContext(
  `(encode) => {
    globalThis.TextEncoder = class {
      encode(text = '') { return Uint8Array.from(encode(text)); }
    };
  }`,
  world,
);
addEncoder((text) => Buffer.from(text));

if (file) {
  // Otherwise, `phone` fires the timers.
  world.setTimeout = setTimeout;
  runInContext(readFileSync(file, 'utf8'), world);
} else {
  createInterface({ input: process.stdin }).on('line', (line) => runInContext(line, world));
}
