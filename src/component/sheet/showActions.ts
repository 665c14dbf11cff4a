import type { SheetMenuItem } from './ActionsSheet';
import { openLazySheet } from './openLazySheet';

/** Opens a sheet with actions. */
export const showActions = (title: string, entries: readonly SheetMenuItem[]) =>
  openLazySheet(() => import('./ActionsSheet'), { title, entries });
