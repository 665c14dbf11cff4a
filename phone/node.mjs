import { createInterface } from 'node:readline';
import { createContext, runInContext } from 'node:vm';

// Node in place of the phones' engine: runs each line that comes in, in a world that has nothing of Node's own.

const world = createContext({
  print: (text) => process.stdout.write(`${text}\n`),
  HermesInternal: {
    hasPromise: () => true,
    enablePromiseRejectionTracker: ({ onUnhandled }) =>
      process.on('unhandledRejection', (error) => onUnhandled(0, error)),
  },
  atob,
  btoa,
});
/** Made over there, so that its bytes are of that world's kind. */
const addEncoder = runInContext(
  `(encode) => {
    globalThis.TextEncoder = class {
      encode(text = '') { return Uint8Array.from(encode(text)); }
    };
  }`,
  world,
);
addEncoder((text) => Buffer.from(text));

createInterface({ input: process.stdin }).on('line', (line) => runInContext(line, world));
