import { firstValueFrom, from, type Observable } from 'rxjs';
import { afterAll } from 'vitest';
import { type PublishedBot, publishedBot } from '@/bot/published/publishedBot';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { type CopyChoice } from './copyRequest';

export const get = <Value>(source: Observable<Value> | Promise<Value>) => firstValueFrom(from(source));

/** The stops are percentages for copies of signals, and amounts for copies of lead traders. Other copies ignore them. */
export const choice: CopyChoice = { amount: '900', isCompounding: true, takeProfit: '20', stopLoss: '10' };

/** Starts a sandbox for the tests of a file. */
export const startSandboxForCopies = async () => {
  const sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
  afterAll(() => sandbox.close());
  const { rows: bots } = await get(getHotBotRankList());
  /** Loads a published bot by its name. Types and settings of these bots are in `sandbox/exchange/demo/leaders.ts`. */
  const read = async (name: string): Promise<PublishedBot> => {
    const listed = bots.find((bot) => bot.name === name);
    if (!listed) throw new Error(`Nobody has published ${name}`);
    const bot = await get(publishedBot(listed).queryFn());
    if (!bot) throw new Error(`${name} can't be read`);
    return bot;
  };
  return { sandbox, read, bots };
};
