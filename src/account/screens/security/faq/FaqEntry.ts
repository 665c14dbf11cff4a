import { isRecord } from '@/network/values';

/** A question that users ask, and its answer. */
export interface FaqEntry {
  title: string;
  content: string;
  /** Where there is more to read, outside the app. */
  url?: string;
}

export const isFaqEntry = (entry: unknown): entry is FaqEntry =>
  isRecord(entry) && typeof entry.title === 'string' && typeof entry.content === 'string';
