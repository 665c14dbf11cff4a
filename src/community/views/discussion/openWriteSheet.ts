import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { WriteSheetOptions } from './WriteSheet';

/** Opens a sheet for entering a short text. `asksFirst`: it asks before an unsent text is discarded. */
export const openWriteSheet = (writing: WriteSheetOptions) =>
  openLazySheet(() => import('./WriteSheet'), writing, { asksFirst: true });
