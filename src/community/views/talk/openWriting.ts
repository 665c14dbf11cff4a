import type { End } from '@/component/change/tellEnd';
import { openLazySheet } from '@/component/sheet/openLazySheet';

export interface Writing {
  title: string;
  /** What the field is for. */
  label: string;
  /** The sheet closes once the text was accepted, and keeps it otherwise. */
  send: (text: string) => Promise<End>;
}

/** Opens a sheet for a few sentences. */
export const openWriting = (writing: Writing) =>
  openLazySheet(() => import('./WriteSheet'), writing, 340, { asksFirst: true });
