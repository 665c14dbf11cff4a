import { withCount } from '@/component/tabs/withCount';

/** While nobody knows what guards a position, it must not look as if nothing did. */
export const countedExits = (text: string, isKnown: boolean, count: number) =>
  isKnown ? withCount(text, count) : `${text} (--)`;
