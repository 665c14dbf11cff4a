import type { SheetMenuItem } from './ActionsSheet';
import { openLazySheet } from './openLazySheet';

/** Opens a menu of actions as a sheet, which closes before the selected one runs. */
export const showActions = (title: string, entries: readonly SheetMenuItem[]) =>
  openLazySheet(() => import('./ActionsSheet'), { title, entries });
