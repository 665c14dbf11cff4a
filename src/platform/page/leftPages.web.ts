import { onBrowserStep } from './browserSteps';

let dropped: ReadonlySet<string> | undefined;

/** A browser's Forward no longer leads to the pages that were opened until now, or to the last `count` of them. */
export const dropLeftPages = (count = Infinity) => {
  if (!('navigation' in globalThis)) return;
  const { currentEntry } = globalThis.navigation;
  const kept = (currentEntry?.index ?? 0) - count;
  if (!dropped) onBrowserStep(({ isBack, key }) => !isBack && dropped?.has(key) === true);
  const left = globalThis.navigation.entries().filter(({ index }) => index > kept);
  dropped = new Set([...(dropped ?? []), ...left.map(({ key }) => key)]);
};
