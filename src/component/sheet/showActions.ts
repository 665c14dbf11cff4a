import type { SheetMenuItem } from './ActionsSheet';
import { openLazySheet } from './openLazySheet';

const fixedHeight = 112;
const rowHeight = 52;
const maxHeight = 640;

/** Opens a sheet with actions. */
export const showActions = (title: string, entries: readonly SheetMenuItem[]) =>
  openLazySheet(
    () => import('./ActionsSheet'),
    { title, entries },
    Math.min(fixedHeight + entries.length * rowHeight, maxHeight),
  );
