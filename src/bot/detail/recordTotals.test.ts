import { EMPTY, expand, firstValueFrom, map, type Observable, reduce } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { profitFigure, unknownText } from '@/bot/card/figureTexts';
import { presentationOf } from '@/bot/card/presentations';
import { totalFigure } from '@/bot/card/totalFigures';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { toRecordList } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { fromUtcDay } from '@/network/date/days';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { hosts, sendQuery } from '@/network/request/requests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { profitCurve } from './profitCurve';
import { botDays, hasTradeProfit, paymentsOfDay, ranAllDay, tradesOfDay } from './records/days';
import { gridTotals } from './records/gridTotals';
import type { RecordPage } from './records/recordPage';
import { queryGridProBalanceSequence } from './records/recordRequests';
import { rounds, roundTotals } from './records/rounds';
import { tradePairs, tradesForChart } from './records/tradePairs';

const get = <Value>(source: Observable<Value>) => firstValueFrom(source);
const all = <Item>(ask: (token?: string) => Observable<RecordPage<Item>>): Promise<Item[]> =>
  get(
    ask().pipe(
      expand(({ next }) => (next ? ask(next) : EMPTY)),
      reduce((known: Item[], { records }) => [...known, ...records], []),
    ),
  );

let sandbox: Sandbox;
let ids: string[];
let unsubscribes: (() => void)[];
/** Prices are constant, so that all responses refer to the same moment. */
beforeAll(async () => {
  const startTime = Date.UTC(2026, 5, 1);
  sandbox = await startSandbox({ startTime });
  // "true" stops the clock.
  sandbox.clock.set(startTime, true);
  setDependenciesForTests(sandbox.origin, signedIn);
  const bots = await Promise.all(
    (['running', 'finished'] as const).map((status) =>
      all((pageToken) =>
        botOrders
          .storeFrom(queryAllBotOrdersV5({ status, pageToken }))
          .pipe(map(({ orders: records, nextPageToken: next }) => ({ records, next }))),
      ),
    ),
  );
  ids = bots.flat().map(({ id }) => id);
  // Prices are only loaded for bots that are followed.
  unsubscribes = ids.map((id) => botWithProfit(id).follow(() => {}));
  const isKnown = (id: string) => {
    const bot = botWithProfit(id).read();
    return bot && totalFigure(bot)?.value !== unknownText;
  };
  await vi.waitUntil(() => ids.every(isKnown));
});
afterAll(async () => {
  for (const unsubscribe of unsubscribes) unsubscribe();
  await sandbox.close();
});

const read = (id: string): ExchangeOrder => {
  const bot = botWithProfit(id).read();
  if (!bot) throw new Error(id);
  return bot;
};
const nameOf = ({ isRunning, orderType, symbol }: ExchangeOrder) =>
  `${isRunning ? 'running' : 'ended'} ${orderType} ${symbol}`;
const isNear = (a: number, b: number, within: number) => Math.abs(a - b) <= within;

/** Displayed profit of a bot on its card and in its chart, and the ledger's value. */
const profitsOf = async (bot: ExchangeOrder) => {
  const { id, orderType } = bot;
  const [total, calculated] = [totalFigure(bot), totalProfitOf(bot)];
  if (!total || !calculated) return undefined;
  const last = profitCurve(await get(queryGridProBalanceSequence(orderType, id)), bot).at(-1);
  const url = `${hosts().tradingBotApiHost}/${orderType}/${id}/history_chart/`;
  const { total_profit, investment } = toRecordList(await get(sendQuery(url))).at(-1) ?? {};
  const curve = profitFigure('', Number(last?.profit), total.unit ?? '', (last?.balancePercent ?? 0) * 100);
  const share = (Number(total_profit) / Number(investment)) * 100;
  return {
    name: nameOf(bot),
    // Lock-fund grids are displayed in dollars, but counted in coins in the ledger.
    isLocked: bot.exchangeGridV4FuturesOrder?.locked_order === true,
    card: `${total.value} ${total.percent}`,
    curve: `${curve.value} ${curve.percent}`,
    isAsInLedger: isNear(
      Number(total.value.replaceAll(',', '')),
      Number(total_profit),
      // Dollars are displayed with 2 decimals, other coins with 8.
      total.unit === 'USDT' ? 0.011 : 1.1e-8,
    ),
    isShareOfInvestment: isNear(calculated.percent, share, 0.005),
  };
};

test("each bot's card, its profit chart and the ledger show the same profit", async () => {
  const displayed = (await Promise.all(ids.map((id) => profitsOf(read(id))))).filter(
    (one) => one !== undefined,
  );
  // The checks below compare nothing if the list is empty.
  expect(displayed.length).toBeGreaterThan(35);
  expect(displayed.filter(({ card, curve }) => card !== curve)).toEqual([]);
  const plain = displayed.filter(({ isLocked }) => !isLocked);
  expect(
    plain.filter(({ isAsInLedger, isShareOfInvestment }) => !isAsInLedger || !isShareOfInvestment),
  ).toEqual([]);
});

const sumOf = (records: readonly { profit?: string }[]) =>
  SafeDecimal.sum(0, ...records.map(({ profit = 0 }) => profit)).toNumber();

/**
 * Sum of a bot's records (`earned`), and the total displayed above them, in the coin of the records (`displayed`) and in that of the
 * bot's card (`onCard`). For a hedge, one entry per side.
 */
const totalsOf = async (bot: ExchangeOrder) => {
  const name = nameOf(bot);
  const { profit } = roundTotals(bot);
  if (profit !== undefined) {
    const earned = sumOf(await all((token) => rounds(bot, token)));
    return [{ name, earned, displayed: profit, onCard: profit }];
  }
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  if (!hedge && !bot.exchangeGridV4FuturesOrder && !gridOf(bot)) return [];
  const trends = hedge ? (['long', 'short'] as const) : [undefined];
  return Promise.all(
    trends.map(async (trend) => {
      const { total, coin, otherProfits } = gridTotals(bot, trend);
      const earned = sumOf(await all((token) => tradePairs(bot, token, trend)));
      // The records are in the quote coin. If the total isn't, the first of the other profits is the same total in the quote coin.
      const totalInQuote = coin === bot.quote ? total : otherProfits[0]?.amount;
      return { name, earned, displayed: totalInQuote, onCard: total };
    }),
  );
};

test('the records of each bot add up to the displayed total, which matches its card', async () => {
  const bots = ids.map(read);
  const totals = await Promise.all(bots.map(totalsOf));
  const lists = totals.flat();
  expect(lists.filter(({ earned, displayed = NaN }) => !isNear(earned, displayed, 1e-8))).toEqual([]);
  // Some bots have no profit yet.
  expect(lists.filter(({ earned }) => earned !== 0).length).toBeGreaterThan(8);

  const onCards = bots.flatMap((bot, i) => {
    const parts = totals[i] ?? [];
    // The second figure is the realized profit.
    const figure = presentationOf(bot)?.figures(bot)[1];
    if (!parts.length || !figure) return [];
    const totalValue = parts.reduce((sum, { onCard = NaN }) => sum + onCard, 0);
    return [
      {
        name: nameOf(bot),
        card: figure.value,
        records: profitFigure('', totalValue, figure.unit ?? '').value,
      },
    ];
  });
  expect(onCards.filter(({ card, records }) => card !== records)).toEqual([]);
});

test('the chart data contains each trade since the start', async () => {
  const pairs = new Map<string, number>();
  for (const id of ids.filter((one) => gridOf(read(one))))
    pairs.set(id, (await all((token) => tradePairs(read(id), token))).length);
  const [busiest = ['', 0]] = [...pairs].toSorted(([, a], [, b]) => b - a);
  const [id, count] = busiest;
  expect(count).toBeGreaterThan(20);
  const { trades, isWhole } = await get(tradesForChart(read(id)));
  // Each pair has at least one trade. The chart loads at most 5 pages of 100 pairs.
  expect(trades.length).toBeGreaterThanOrEqual(Math.min(count, 500));
  expect(isWhole).toBe(count <= 500);
});

test('the daily profits add up to the total, and the records of each day to its profit', async () => {
  // Types whose profit is listed by day.
  const kinds = ['grid_v5', 'gridV4', 'fsa', 'cm_fsa', 'enhanced_aip'];
  const bots = kinds.flatMap(
    (kind) => ids.map(read).findLast(({ orderType, isRunning }) => isRunning && orderType === kind) ?? [],
  );
  const displayed = await Promise.all(
    bots.map(async (bot) => {
      const name = nameOf(bot);
      const days = await all((token) => botDays(bot, token));
      const totals = days.map(async (day) => {
        const records = hasTradeProfit(bot)
          ? await all((token) => tradesOfDay(bot, day, token))
          : (await all((token) => paymentsOfDay(bot, day, token))).map(({ amount: profit }) => ({ profit }));
        return {
          name,
          displayed: Number(day.profit),
          earned: sumOf(records),
          // Difference to the displayed number of records.
          count: records.length - day.count,
        };
      });
      // Bots that earn by payments have no other total: only their days are compared with their records.
      const totalValue = hasTradeProfit(bot)
        ? sumOf(await all((token) => tradePairs(bot, token)))
        : sumOf(days);
      return [{ name, displayed: sumOf(days), earned: totalValue, count: 0 }, ...(await Promise.all(totals))];
    }),
  );
  const totals = displayed.flat();
  expect(totals.length).toBeGreaterThan(30);
  expect(totals.filter((one) => one.count !== 0 || !isNear(one.displayed, one.earned, 1e-8))).toEqual([]);
});

test('extrapolates the payments of a day only if the bot ran all day', () => {
  // Started at noon of the first day, and ended at noon of the third.
  const [start, end] = [Date.UTC(2026, 4, 1, 12), Date.UTC(2026, 4, 3, 12)];
  const ended = { timestamp: start, isRunning: false, closeTimestamp: end };
  const ranAt = (time: number, bot = ended) => ranAllDay(bot, { time: fromUtcDay(time) });
  expect([start, start + 24 * hour, end].map((time) => ranAt(time))).toEqual([false, true, false]);
  // The current day of a running bot isn't over.
  expect([now() - 24 * hour, now()].map((time) => ranAt(time, { ...ended, isRunning: true }))).toEqual([
    true,
    false,
  ]);
});
