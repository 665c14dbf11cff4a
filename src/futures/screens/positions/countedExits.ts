import { withCount } from '@/component/tabs/withCount';

/** Adds the number of exits, or "--" while it is unknown, as no number would mean that there are none. */
export const countedExits = (text: string, isKnown: boolean, count: number) =>
  isKnown ? withCount(text, count) : `${text} (--)`;
