import { labelWithCount } from '@/component/tabs/labelWithCount';

/** Adds the number of exits, or "--" while it is unknown, as no number would mean that there are none. */
export const labelWithExitCount = (text: string, isKnown: boolean, count: number) =>
  isKnown ? labelWithCount(text, count) : `${text} (--)`;
