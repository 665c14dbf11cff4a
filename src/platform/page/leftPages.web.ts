import { onBrowserStep } from './browserSteps';

let dropped: ReadonlySet<string> | undefined;

/** A browser's Forward no longer leads to the pages that were opened until now. */
export const dropLeftPages = () => {
  if (!('navigation' in globalThis)) return;
  if (!dropped) onBrowserStep(({ isBack, key }) => !isBack && dropped?.has(key) === true);
  dropped = new Set(globalThis.navigation.entries().map(({ key }) => key));
};
