import { sentNow } from './findSent';
import type { What } from './provenBy';
import { keepTry, markOf, ownTriesKey, settleTry } from './tries';

/** Leaves a change without its answer, as the app finds it when it is started again. Gives the way to settle it. */
export const loseAnswer = async (
  thing: string,
  wish: unknown,
  what: What = 'futures.create',
): Promise<() => Promise<unknown>> => {
  const sent = sentNow(`lost/${thing}`);
  await keepTry(await ownTriesKey(thing), sent, { what, chosen: markOf(wish), step: '' });
  return () => settleTry(sent.id);
};
