/*
 * Opens a sheet that grows with its entries: three take 112 + 3 * 52 = 268, and from eleven on the
 * limit of 640 applies.
 */
import { openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { Entry } from './ActionsSheet';

const frame = 112;
const row = 52;
const highest = 640;

/** Opens a list of things to do. */
export const showActions = (title: string, entries: readonly Entry[]) => {
  const close = openSheet(
    lazySheet(() => import('./ActionsSheet'), { title, entries, onDone: () => close() }),
    [Math.min(frame + entries.length * row, highest)],
  );
};
