import { listingOf } from '@/bot/list/listings';

/**
 * Text that explains what a copy does. Only copies of lead traders repeat the leader's changes and end with the leader's bot; all
 * others run on their own.
 */
export const copyMeaningOf = (type: string) =>
  listingOf(type)?.copySource === 'trader' ? 'copy_follow_text' : 'copy_once_text';
