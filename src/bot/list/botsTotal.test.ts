import { EMPTY, expand, firstValueFrom, from, of, reduce, toArray } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { unknownText } from '@/bot/card/figureTexts';
import { totalFigure } from '@/bot/card/totalFigures';
import { ProfitBatchExtractor } from '@/bot/change/money/profitBatch';
import { cancelStrategyOrder } from '@/bot/create/createOrder';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { botsTotal } from './botsTotal';
import { queryAllBotOrdersV5, queryAllRuningBotOrders } from './listRequests';

const startTime = Date.UTC(2026, 5, 1);

let sandbox: Sandbox;
/** Prices are constant, so that all responses refer to the same moment. */
beforeAll(async () => {
  sandbox = await startSandbox({ startTime });
  // "true" stops the clock.
  sandbox.clock.set(startTime, true);
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

const loadRunningIds = () => {
  const pageOf = (pageToken?: string) =>
    botOrders.storeFrom(
      queryAllBotOrdersV5({
        status: 'running',
        // These orders don't count as bots.
        exclude_order_types: 'stop_limit_pro',
        include_dual_auto: true,
        pageToken,
      }),
    );
  return firstValueFrom(
    pageOf().pipe(
      expand(({ nextPageToken: next }) => (next ? pageOf(next) : EMPTY)),
      reduce((known: string[], { orders }) => [...known, ...orders.map(({ id }) => id)], []),
    ),
  );
};

/** Profits on the cards of all bots, converted to dollars. */
const profitsOnCards = async () => {
  const ids = await loadRunningIds();
  const unsubscribes = ids.map((id) => botWithProfit(id).follow(() => {}));
  const read = () => ids.flatMap((id) => botWithProfit(id).read() ?? []);
  await vi.waitUntil(() => read().every((bot) => totalFigure(bot)?.value !== unknownText));
  const { prices = {} } = await firstValueFrom(AssetAPILib.getBalancesFull('en'));
  const priceOf = (coin: string) => Number(prices[coin]?.price_in_usd ?? 0);
  const inDollars = (bot: ExchangeOrder) => {
    const dual = toDualBot(bot);
    // The card of a dual investment includes interest that is only paid at the end of the round, so its balance is used.
    if (dual)
      return (
        Number(dual.hold_base_amount) * priceOf(dual.base) +
        Number(dual.hold_currency_amount) * priceOf(dual.currency) -
        Number(bot.exchangeFinancialOrder?.amount) * priceOf(String(bot.exchangeFinancialOrder?.coin))
      );
    const { unit = '', value = '0' } = totalFigure(bot) ?? {};
    return (totalProfitOf(bot)?.profit ?? Number(value)) * priceOf(unit);
  };
  const profits = read().map(inDollars);
  for (const unsubscribe of unsubscribes) unsubscribe();
  return profits;
};

const loadTotals = async () => {
  void queries.drop(botQueryKey);
  const profits = await profitsOnCards();
  const { profit, value, invested } = await queries.fetch(botsTotal('en'));
  const onCards = profits.reduce((sum, botProfit) => sum + botProfit, 0);
  return { onCards, totalProfit: Number(profit), value: Number(value), invested: Number(invested) };
};

test('the total profit equals the sum of all cards, also after a month and after withdrawals', async () => {
  const first = await loadTotals();
  expect(first.totalProfit).toBeCloseTo(first.onCards, 1);

  sandbox.clock.set(startTime + 30 * day, true);
  const later = await loadTotals();
  expect(later.totalProfit).toBeCloseTo(later.onCards, 1);

  const grids = await firstValueFrom(ProfitBatchExtractor.getProfitOrderList());
  const chosen = grids.map(({ hm_order_id, hm_order_type }) => ({ hm_order_id, hm_order_type }));
  await firstValueFrom(ProfitBatchExtractor.requestBatchProfitExtraction(chosen));
  const paid = await loadTotals();
  // Withdrawals reduce the value, but neither the profit nor the original investment.
  expect(paid.value).toBeLessThan(later.value - 1);
  expect(paid.totalProfit).toBeCloseTo(later.totalProfit, 1);
  expect(paid.invested).toBeCloseTo(later.invested, 1);
  expect(paid.totalProfit).toBeCloseTo(paid.onCards, 1);

  const hedges = await firstValueFrom(queryAllRuningBotOrders({ orderTypes: ['future_hedge_grid'] }));
  // Closes only the short grid of each hedge. The field sells the grid's coins.
  const short = { convert_into_earn_coin: true };
  for (const { id, orderType } of hedges) await firstValueFrom(cancelStrategyOrder(id, orderType, { short }));
  const afterClosing = await loadTotals();
  expect(afterClosing.value).toBeLessThan(paid.value - 1);
  // What the closed grids have paid out still counts as invested.
  expect(afterClosing.invested).toBeCloseTo(paid.invested, 1);
});

test('calculates the same total value if the balances do not identify the bots', async () => {
  const totalValue = async () => {
    void queries.drop(botQueryKey);
    return Number((await queries.fetch(botsTotal('en'))).value);
  };
  const known = await totalValue();
  // Omits all fields that the real servers may not send, such as the types of the bots.
  await sandbox.simulate('responses', { kind: 'noAssumedFields' });
  const valueWithoutIds = await totalValue();
  await sandbox.simulate('responses', { kind: 'unchanged' });
  expect(valueWithoutIds).toBeCloseTo(known, 1);
});

test('loads long lists once, and emits the total value before the profit', async () => {
  // These orders are in the same group as the bots. With them, the value is unknown until the list is loaded.
  const orders = await firstValueFrom(queryAllRuningBotOrders({ orderTypes: [ExchangeOrderType.SL_Pro] }));
  for (const { id } of orders) await firstValueFrom(cancelStrategyOrder(id, ExchangeOrderType.SL_Pro));
  void queries.drop(botQueryKey);
  const allBots = await queries.fetch(botsTotal('en'));
  const snapshot = await firstValueFrom(AssetAPILib.getBalancesFull('en'));
  // The response has only two rows of each list of bots, and announces further pages.
  const detail = snapshot.bot_account?.detail?.map((group) =>
    group.type === 'trading_bot'
      ? { ...group, list: group.list?.slice(0, 2), has_more: true, next_page_token: undefined }
      : group,
  );
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of({ ...snapshot, bot_account: { detail } }));
  const pages = vi.spyOn(AssetAPILib, 'getBalancesFullDetail');
  void queries.drop(botQueryKey);
  const ask = () => firstValueFrom(from(botsTotal('en').queryFn()).pipe(toArray()));
  const [first, last] = await ask();
  expect(first?.profit).toBeUndefined();
  for (const name of ['value', 'profit', 'invested'] as const)
    expect(Number(last?.[name])).toBeCloseTo(Number(allBots[name]), 2);
  expect(Number(first?.value)).toBeCloseTo(Number(allBots.value), 2);
  const pagesOfBots = () => pages.mock.calls.filter(([{ type }]) => type === 'trading_bot').length;
  expect(pagesOfBots()).toBeGreaterThan(0);
  pages.mockClear();
  // The rows are cached now, so the value isn't emitted separately.
  expect(await ask()).toEqual([last]);
  expect(pagesOfBots()).toBe(0);
  vi.restoreAllMocks();
});

test.each([
  ['the balances of the bots are delayed', { circuit_breaker_tag: ['bot_account'] }],
  ['their group has an unknown name', { bot_account: { detail: [{ type: 'new_trading_bot', list: [] }] } }],
])('fails instead of returning 0 if %s', async (_why, snapshot) => {
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValueOnce(of(snapshot));
  await expect(firstValueFrom(from(botsTotal('en').queryFn()))).rejects.toThrow('balances of the bots');
});
