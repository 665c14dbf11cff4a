/*
 * Prepares a sandbox whose bots have all been loaded and valued, for tests that compare their
 * figures. Bots are first listed page by page, then followed until their profit is known, and only
 * then read. The caller must call `close` at the end, which stops following them and shuts the
 * sandbox down.
 */
import { EMPTY, expand, firstValueFrom, map, type Observable, reduce } from 'rxjs';
import { vi } from 'vitest';
import { unknownText } from '@/bot/card/figureTexts';
import { totalFigure } from '@/bot/card/totalFigures';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import type { RecordPage } from './records/recordPage';

/**
 * Requests a page only after the previous one has arrived, so the records keep their order. A page
 * without `next` ends the loop, and a failed page rejects the promise.
 */
export const loadAllPages = <Item>(
  loadPage: (token?: string) => Observable<RecordPage<Item>>,
): Promise<Item[]> =>
  firstValueFrom(
    loadPage().pipe(
      expand(({ next }) => (next ? loadPage(next) : EMPTY)),
      reduce((loaded: Item[], { records }) => [...loaded, ...records], []),
    ),
  );

const botsWith = (status: 'running' | 'finished') =>
  loadAllPages((pageToken) =>
    botOrders
      .storeFrom(queryAllBotOrdersV5({ status, pageToken }))
      .pipe(map(({ orders: records, nextPageToken: next }) => ({ records, next }))),
  );

const readBot = (id: string): ExchangeOrder => {
  const bot = botWithProfit(id).read();
  if (!bot) throw new Error(id);
  return bot;
};

/**
 * A bot without a total figure counts as ready, because `undefined` differs from `unknownText`.
 * Otherwise the wait below could never end for it.
 */
const hasProfit = (id: string) => {
  const bot = botWithProfit(id).read();
  return bot && totalFigure(bot)?.value !== unknownText;
};

/**
 * Starts the sandbox, and loads the demo user's bots with their profit. Prices are constant, so that all responses refer to the same
 * moment.
 */
export const startSandboxWithBots = async () => {
  const startTime = Date.UTC(2026, 5, 1);
  const sandbox = await startSandbox({ startTime });
  // "true" stops the clock.
  sandbox.clock.set(startTime, true);
  // Must precede the first request, which needs the sandbox's origin.
  setDependenciesForTests(sandbox.origin, signedIn);
  const bots = [...(await botsWith('running')), ...(await botsWith('finished'))];
  const ids = bots.map(({ id }) => id);
  // Prices are only loaded for bots that are followed.
  const unsubscribes = ids.map((id) => botWithProfit(id).follow(() => {}));
  // Rejects if some profit is still unknown when the time limit of `waitUntil` passes.
  await vi.waitUntil(() => ids.every(hasProfit));
  return {
    bots: ids.map(readBot),
    // Bots are unfollowed before the server they load from is closed.
    close: () => {
      for (const unsubscribe of unsubscribes) unsubscribe();
      return sandbox.close();
    },
  };
};
export type SandboxBots = Awaited<ReturnType<typeof startSandboxWithBots>>;

export const nameOf = ({ isRunning, orderType, symbol }: ExchangeOrder) =>
  `${isRunning ? 'running' : 'ended'} ${orderType} ${symbol}`;

/**
 * False if either number is NaN, so a missing value can't pass as near.
 */
export const isNear = (a: number, b: number, maxDifference = 1e-8) => Math.abs(a - b) <= maxDifference;

/**
 * A record without a profit counts as 0, and an empty list gives 0.
 */
export const totalProfit = (records: readonly { profit?: string }[]) =>
  SafeDecimal.sum(0, ...records.map(({ profit = 0 }) => profit)).toNumber();
