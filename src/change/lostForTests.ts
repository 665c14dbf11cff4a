import { firstValueFrom } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { sentNow } from './findSent';
import { keepTry, markOf, settleTry, triesKey } from './tries';

/** Leaves a change without its answer, as the app finds it when it is started again. Gives the way to settle it. */
export const loseAnswer = async (thing: string, wish: unknown): Promise<() => Promise<unknown>> => {
  const userId = await firstValueFrom(getTradeDependencyInstance().getUserId());
  const sent = sentNow(`lost/${thing}`);
  await keepTry(triesKey(thing, userId), sent, { what: 'create', chosen: markOf(wish), step: '' });
  return () => settleTry(sent.id);
};
