/*
 * Compares the profits that different parts of the app give for the same sandbox bots: cards,
 * curves, ledger, records, days and charts. `beforeAll` loads the bots once and waits for their
 * values, and the tests then share `ids` and read each bot from the store. Most checks collect the
 * entries that disagree and expect an empty list, so that a failure prints the bots concerned.
 */
import { EMPTY, expand, firstValueFrom, map, type Observable, reduce } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { faceOf } from '@/bot/card/faces';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { gain, unknown } from '@/bot/card/figureTexts';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { valuedBot } from '@/bot/live/valuedBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { recordsOf } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { hosts, question } from '@/network/request/ask';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { profitCurve } from './profitCurve';
import { gainOf } from './profits';
import { botDays, earnsByTrades, paymentsOfDay, tradesOfDay } from './records/days';
import { gridTotals } from './records/gridTotals';
import type { RecordPage } from './records/recordPage';
import { queryGridProBalanceSequence } from './records/recordRequests';
import { rounds, roundTotals } from './records/rounds';
import { drawnTrades, tradePairs } from './records/trades';

const get = <Value>(reply: Observable<Value>) => firstValueFrom(reply);
/**
 * Follows `next` from page to page and resolves once, with the records of all pages in the order
 * they were loaded.
 */
const all = <Item>(ask: (token?: string) => Observable<RecordPage<Item>>): Promise<Item[]> =>
  get(
    ask().pipe(
      expand(({ next }) => (next ? ask(next) : EMPTY)),
      reduce((known: Item[], { records }) => [...known, ...records], []),
    ),
  );

let sandbox: Sandbox;
let ids: string[];
let leaving: (() => void)[];
/** Prices stand still, so that all that is asked for is of one moment. */
beforeAll(async () => {
  const startTime = Date.UTC(2026, 5, 1);
  sandbox = await startSandbox({ startTime });
  sandbox.clock.set(startTime, true);
  setDependenciesForTests(sandbox.origin, signedIn);
  // Both lists load at the same time, but `Promise.all` keeps their order: running bots come first
  // in `ids`.
  const bots = await Promise.all(
    (['running', 'finished'] as const).map((status) =>
      all((pageToken) =>
        botOrders
          .ask(queryAllBotOrdersV5({ status, pageToken }))
          .pipe(map(({ orders: records, nextPageToken: next }) => ({ records, next }))),
      ),
    ),
  );
  ids = bots.flat().map(({ id }) => id);
  // The bots stay followed during all tests. The returned functions end this in `afterAll`.
  leaving = ids.map((id) => valuedBot(id).follow(() => {}));
  // A bot whose face has no total counts as known, since `undefined` differs from `unknown`. Only
  // a total that is still unknown keeps the tests waiting.
  const isKnown = (id: string) => {
    const bot = valuedBot(id).read();
    return bot && faceOf(bot)?.total?.(bot)?.value !== unknown;
  };
  await vi.waitUntil(() => ids.every(isKnown));
});
afterAll(async () => {
  for (const leave of leaving) leave();
  await sandbox.close();
});

/**
 * Throws the id of a bot that isn't in the store, so that the tests needn't handle `undefined`.
 */
const read = (id: string): ExchangeOrder => {
  const bot = valuedBot(id).read();
  if (!bot) throw new Error(id);
  return bot;
};
const nameOf = ({ isRunning, orderType, symbol }: ExchangeOrder) =>
  `${isRunning ? 'running' : 'ended'} ${orderType} ${symbol}`;
/**
 * False for NaN, so a value that couldn't be read is reported as a difference.
 */
const isNear = (a: number, b: number, within: number) => Math.abs(a - b) <= within;

/** What one bot is told to have gained, in three places. */
const profitsOf = async (bot: ExchangeOrder) => {
  const { id, orderType } = bot;
  // Bots without a total or a gain have nothing to compare. They return `undefined`, which the
  // test filters out.
  const [total, gained] = [faceOf(bot)?.total?.(bot), gainOf(bot)];
  if (!total || !gained) return undefined;
  const last = profitCurve(await get(queryGridProBalanceSequence(orderType, id)), bot).at(-1);
  const url = `${hosts().tradingBotApiHost}/${orderType}/${id}/history_chart/`;
  // The last entry of the history is the current state. If there is none, both values become NaN
  // and the comparisons below fail.
  const { total_profit, investment } = recordsOf(await get(question(url))).at(-1) ?? {};
  // Formatted in the unit of the card, so that both can be compared as texts. `balancePercent` is
  // a fraction: 0.05 becomes 5.
  const curve = gain('', Number(last?.profit), total.unit ?? '', (last?.balancePercent ?? 0) * 100);
  // A profit of 5 on an investment of 200 gives 2.5, in percent like `gained.percent`.
  const share = (Number(total_profit) / Number(investment)) * 100;
  // The card's text loses its thousands separators before it is parsed, as `Number('1,234.50')` is
  // NaN. The tolerances are slightly more than one unit of the second decimal for USDT, and of the
  // eighth for other coins.
  return {
    name: nameOf(bot),
    // The coins of a locked grid are counted in dollars, and in the ledger as they are.
    isLocked: bot.exchangeGridV4FuturesOrder?.locked_order === true,
    card: `${total.value} ${total.percent}`,
    curve: `${curve.value} ${curve.percent}`,
    isAsInLedger: isNear(
      Number(total.value.replaceAll(',', '')),
      Number(total_profit),
      total.unit === 'USDT' ? 0.011 : 1.1e-8,
    ),
    isShareOfInvestment: isNear(gained.percent, share, 0.005),
  };
};

test('the card of each bot, the end of its curve and the ledger tell the same profit', async () => {
  const told = (await Promise.all(ids.map((id) => profitsOf(read(id))))).filter((one) => one !== undefined);
  // Without a minimum, the checks below would also pass for an empty list.
  expect(told.length).toBeGreaterThan(35);
  expect(told.filter(({ card, curve }) => card !== curve)).toEqual([]);
  // Locked grids are left out only here: their cards were compared with their curves above.
  const plain = told.filter(({ isLocked }) => !isLocked);
  expect(
    plain.filter(({ isAsInLedger, isShareOfInvestment }) => !isAsInLedger || !isShareOfInvestment),
  ).toEqual([]);
});

const sumOf = (records: readonly { profit?: string }[]) =>
  SafeDecimal.sum(0, ...records.map(({ profit = 0 }) => profit)).toNumber();

/** What the records of one bot come to, and what is told above them; of a hedge, side by side. */
const sumsOf = async (bot: ExchangeOrder) => {
  const name = nameOf(bot);
  const { profit } = roundTotals(bot);
  // A profit of 0 is a valid total, so only `undefined` means that the bot has no rounds to add
  // up.
  if (profit !== undefined)
    return [{ name, earned: sumOf(await all((token) => rounds(bot, token))), told: profit }];
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  if (!hedge && !bot.exchangeGridV4FuturesOrder && !gridOf(bot)) return [];
  // A hedge is added up once per direction. Other grids take a single pass, without a trend.
  const trends = hedge ? (['long', 'short'] as const) : [undefined];
  return Promise.all(
    trends.map(async (trend) => {
      const { total, coin, differences } = gridTotals(bot, trend);
      const earned = sumOf(await all((token) => tradePairs(bot, token, trend)));
      // `told` must be in the coin of the records. If that isn't the quote coin, the first of
      // `differences` is used, while `total` is kept for the comparison with the card.
      return { name, earned, told: coin === bot.quote ? total : differences[0]?.amount, total };
    }),
  );
};

test('the records of each bot come to what stands above them, and that to what its card tells', async () => {
  const bots = ids.map(read);
  const sums = await Promise.all(bots.map(sumsOf));
  const lists = sums.flat();
  // A missing `told` becomes NaN, which is never near, so it is listed as a mismatch.
  expect(lists.filter(({ earned, told = NaN }) => !isNear(earned, told, 1e-8))).toEqual([]);
  // Some have earned nothing yet.
  expect(lists.filter(({ earned }) => earned !== 0).length).toBeGreaterThan(8);

  // `sums` has the same order as `bots`, so the index connects a bot with its parts.
  const onCards = bots.flatMap((bot, i) => {
    const parts = sums[i] ?? [];
    const figure = faceOf(bot)?.figures(bot)[1];
    if (!parts.length || !figure) return [];
    // The parts of a hedge are added: 3 for one side and -1 for the other make 2. Entries from
    // rounds have no `total` key and use `told`. A missing value turns the sum into NaN instead of
    // being skipped.
    const whole = parts.reduce((sum, part) => sum + (('total' in part ? part.total : part.told) ?? NaN), 0);
    return [{ name: nameOf(bot), card: figure.value, records: gain('', whole, figure.unit ?? '').value }];
  });
  expect(onCards.filter(({ card, records }) => card !== records)).toEqual([]);
});

test('a chart has a dot for each trade since its beginning', async () => {
  const pairs = new Map<string, number>();
  for (const id of ids.filter((one) => gridOf(read(one))))
    pairs.set(id, (await all((token) => tradePairs(read(id), token))).length);
  // The grid with the most pairs is the best test of the limit on drawn trades. If there are no
  // grids, the count of 0 fails the next check before the empty id is read.
  const [busiest = ['', 0]] = [...pairs].toSorted(([, a], [, b]) => b - a);
  const [id, count] = busiest;
  expect(count).toBeGreaterThan(20);
  const { trades, isWhole } = await get(drawnTrades(read(id)));
  // With 30 pairs, at least 30 trades must be drawn and the chart is whole. With 620, at least 500
  // are enough, and it isn't.
  expect(trades.length).toBeGreaterThanOrEqual(Math.min(count, 500));
  expect(isWhole).toBe(count <= 500);
});

test('the days of a bot come to all that it has earned, and the records of each day to that day', async () => {
  const kinds = ['grid_v5', 'gridV4', 'fsa', 'cm_fsa', 'enhanced_aip'];
  // Takes the last running bot of each kind. A kind without one adds an empty array, which
  // `flatMap` drops.
  const bots = kinds.flatMap(
    (kind) => ids.map(read).findLast(({ orderType, isRunning }) => isRunning && orderType === kind) ?? [],
  );
  const told = await Promise.all(
    bots.map(async (bot) => {
      const name = nameOf(bot);
      const days = await all((token) => botDays(bot, token));
      const sums = days.map(async (day) => {
        // Payments have an `amount` instead of a `profit`, so they are renamed for `sumOf`.
        const records = earnsByTrades(bot)
          ? await all((token) => tradesOfDay(bot, day, token))
          : (await all((token) => paymentsOfDay(bot, day, token))).map(({ amount: profit }) => ({ profit }));
        // Here `count` is a difference: 0 if the day lists as many records as it claims.
        return { name, told: Number(day.profit), earned: sumOf(records), count: records.length - day.count };
      });
      // Bots that earn by trades are added up from all their pairs, independently of the division
      // into days.
      const whole = earnsByTrades(bot) ? sumOf(await all((token) => tradePairs(bot, token))) : sumOf(days);
      // The first row covers the whole bot and has no count to compare, hence 0. One row per day
      // follows.
      return [{ name, told: sumOf(days), earned: whole, count: 0 }, ...(await Promise.all(sums))];
    }),
  );
  const sums = told.flat();
  expect(sums.length).toBeGreaterThan(30);
  expect(sums.filter((one) => one.count !== 0 || !isNear(one.told, one.earned, 1e-8))).toEqual([]);
});
