import { pageAfter } from '../exchange/pages';

/** New entries come in front meanwhile: a page goes on after the last one that was seen. */
export const pageAsked = <Entry extends { id: string }>(
  entries: readonly Entry[],
  { cursor, limit }: Record<string, string>,
) => {
  const page = pageAfter(entries, cursor, limit ?? 20);
  const last = page.at(-1);
  return { page, next: last === entries.at(-1) ? undefined : last?.id };
};
