import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { Writing } from './WriteSheet';

/** Opens a sheet for entering a short text. */
export const openWriting = (writing: Writing) =>
  openLazySheet(() => import('./WriteSheet'), writing, 340, { asksFirst: true });
