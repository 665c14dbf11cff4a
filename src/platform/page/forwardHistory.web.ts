import { onBrowserNavigation } from './browserSteps';

let discardedKeys: ReadonlySet<string> | undefined;

/** Disables the browser's forward button for all pages opened so far, or for the last `count` including the current one. */
export const discardForwardHistory = (count = Infinity) => {
  if (!('navigation' in globalThis)) return;
  const { currentEntry } = globalThis.navigation;
  const lastKeptIndex = (currentEntry?.index ?? 0) - count;
  // The listener returns true to stay on the page.
  if (!discardedKeys) onBrowserNavigation(({ isBack, key }) => !isBack && discardedKeys?.has(key) === true);
  const discardedEntries = globalThis.navigation.entries().filter(({ index }) => index > lastKeptIndex);
  discardedKeys = new Set([...(discardedKeys ?? []), ...discardedEntries.map(({ key }) => key)]);
};
