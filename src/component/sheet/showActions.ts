import type { Entry } from './ActionsSheet';
import { openLazySheet } from './openLazySheet';

const frame = 112;
const row = 52;
const highest = 640;

/** Opens a list of things to do. */
export const showActions = (title: string, entries: readonly Entry[]) =>
  openLazySheet(
    () => import('./ActionsSheet'),
    { title, entries },
    Math.min(frame + entries.length * row, highest),
  );
