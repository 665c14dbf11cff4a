import type { Node } from '../../phone/layout';
import '../../phone/native/main';
import { fireTimer } from '../../phone/native/clock';
import { place, tree } from '../../phone/native/drawing';
import { screen } from '../../phone/native/setup';

// Runs in the phones' engine, in the same script as an app. Prints the number of executed modules when each of the `awaited`
// texts becomes visible, and ends with the last one.

declare global {
  /** Exports of `outside.ts`, which is loaded before this script and replaces the engine's timers. */
  var outside: typeof import('./outside');
  /** Texts in the order in which they are expected to appear. */
  var awaited: string[];
  var startApp: () => void;
}

const { drawCount, runSoon, print, timers } = outside;

type Define = (factory: (...given: unknown[]) => void, ...rest: unknown[]) => void;

// The bundler defines each module with the global function `__d`. This wraps it to count the modules that are executed.
let modules = 0;
let defineModule: Define | undefined;
const countingDefine: Define = (factory, ...rest) =>
  defineModule?.(
    (...given) => {
      modules += 1;
      factory(...given);
    },
    ...rest,
  );
Object.defineProperty(globalThis, '__d', {
  get: () => countingDefine,
  set: (define: Define) => {
    defineModule = define;
  },
});

/** Milliseconds until all texts must be visible. */
const maxDuration = 20_000;
const startTime = Date.now();
let drawn = 0;
const placed = new Set<number>();

/** Returns the visible texts, and a layout for each new view: some views wait for their position. */
const readScreen = () => {
  const newViews: Parameters<typeof place>[0] = [];
  const texts = new Set<string>();
  const visit = ({ tag, text, children }: Node) => {
    // Each new view gets the size of the screen.
    if (!placed.has(tag)) newViews.push([tag, { x: 0, y: 0, ...screen, left: 0, top: 0 }]);
    placed.add(tag);
    if (text) texts.add(text);
    children.forEach(visit);
  };
  visit(tree());
  return { texts, newViews };
};

const runNext = () => {
  const now = Date.now();
  if (drawCount() !== drawn) {
    drawn = drawCount();
    const { texts, newViews } = readScreen();
    while (texts.has(awaited[0] ?? '')) {
      print(String(modules));
      awaited.shift();
    }
    // Without another `runSoon`, the engine exits.
    if (!awaited.length) return undefined;
    place(newViews);
  }
  if (now - startTime > maxDuration) return print('Error: The first page did not appear.');
  for (const [id, timer] of timers) {
    if (timer.at > now) continue;
    if (timer.repeats) timer.at += timer.ms;
    else timers.delete(id);
    fireTimer(id);
  }
  return runSoon(runNext);
};

globalThis.startApp = () => {
  // React Native's root tags end with 1.
  RN$AppRegistry.runApplication('main', { rootTag: 11, initialProps: {}, fabric: true });
  runSoon(runNext);
};
