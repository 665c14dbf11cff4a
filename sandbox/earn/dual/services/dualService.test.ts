/*
 * Tests the dual investment endpoints over HTTP, against one sandbox that is started before the
 * first test and closed after the last. Requests go through `ask`, which turns a failure code into
 * an exception, and writes go through `change`, which adds an order id. State persists between
 * tests: the note, the trial investment and the managed deposits stay in the demo account, so a
 * new test must expect what earlier ones left behind.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoAuthHeaders } from '../../../contracts/demoAuthHeaders';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { type Sandbox, startSandbox } from '../../../startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  // `Date.UTC` counts months from zero, so 4 is May. A fixed start keeps the demo history
  // independent of the day on which the tests run.
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 4, 6, 12) });
});
afterAll(() => sandbox.close());

/** Sends a request. Responses are checked against the contracts. */
const ask = async (path: string, body?: object): Promise<JsonObject> => {
  // The presence of a body selects the method, so a POST without fields still needs an empty
  // object.
  const method = body ? 'POST' : 'GET';
  const response = await fetch(`${sandbox.origin}/${path}`, {
    method,
    headers: { ...demoAuthHeaders(method, path), 'Content-Type': 'application/json' },
    body: body && JSON.stringify(body),
  });
  const { code, message, data }: JsonObject = await response.json();
  // Failures are recognised by the code in the body, not by the HTTP status. The service's message
  // becomes the error text, which the `rejects.toThrow` checks below match in part.
  if (code !== 0) throw new Error(String(message));
  return isJsonObject(data) ? data : {};
};
let changes = 0;
/**
 * Each call gets a new id, such as "dual-1" and then "dual-2", so equal bodies count as separate
 * requests. `body` is spread last, so a test can set its own `client_order_id` to repeat a
 * request.
 */
const change = (path: string, body: object) =>
  ask(`FM_HOST/${path}/`, { client_order_id: `dual-${(changes += 1)}`, ...body });
/** `records` lists investments until their payout is collected, `paids` lists them afterwards. */
const listInvestments = async (path: string) => {
  const { records } = await ask(`FM_HOST/structured/invest/${path}/`, { limit: 50 });
  // Each listed record wraps the investment's fields in `data`.
  return jsonObjectsIn(records).map(({ data }) => (isJsonObject(data) ? data : {}));
};

test('the demo account has orders and bots in all states', async () => {
  // Single investments have a settlement state. Bots have a type and two states.
  const statesOf = (rows: JsonObject[]) =>
    rows.map(({ settlement_state, sub_order_type, strategy_state, sub_state }) =>
      settlement_state ? String(settlement_state) : `${sub_order_type} ${strategy_state} ${sub_state}`,
    );
  // Comparing sets ignores order and repeated states, but fails if a state is missing or an
  // unexpected one appears.
  expect(new Set(statesOf(await listInvestments('records')))).toEqual(
    new Set([
      'UNSETTLED',
      'SETTLED',
      'adv_cycle_buy running running',
      'price_limit_market_bound running user_closed',
    ]),
  );
  expect(new Set(statesOf(await listInvestments('paids')))).toEqual(
    new Set(['PAID', 'price_limit closed user_closed']),
  );
});

test('balances match those of the earn overview', async () => {
  const { data } = await ask('balanceApiHost/balances_full/');
  const { finance }: JsonObject = isJsonObject(data) ? data : {};
  const { dual, dual_auto }: JsonObject = isJsonObject(finance) ? finance : {};
  const sums: Record<string, number> = {};
  // Adds up the totals per coin over all categories of both parts. A coin held in several
  // categories or in both parts gets one sum, and a row that isn't an object adds 0, as
  // `Number(false)` is 0.
  for (const category of [dual, dual_auto].flatMap((part) => Object.values(isJsonObject(part) ? part : {})))
    for (const [coin, row] of Object.entries(
      isJsonObject(category) && isJsonObject(category.currencies) ? category.currencies : {},
    ))
      sums[coin] = (sums[coin] ?? 0) + Number(isJsonObject(row) && row.total);
  // FMHost and FM_HOST are two services.
  const { structured_balance } = await ask('FMHost/statistic/property/');
  const balances = jsonObjectsIn(structured_balance);
  // Compares the coins first, as the loop below would accept an unlisted coin with a zero balance
  // and wouldn't notice a missing one.
  expect(balances.map(({ coin }) => coin).toSorted()).toEqual(Object.keys(sums).toSorted());
  for (const { coin, free, frozen } of balances)
    expect(Number(free) + Number(frozen)).toBeCloseTo(sums[String(coin)] ?? 0, 8);
});

test('a shared bot is public without its owner’s notes, and the user can find copies of it', async () => {
  // A bot with `copy_from` is the user's own copy, and the field holds the id of the bot it was
  // copied from.
  const copy = (await listInvestments('records')).find(({ copy_from }) => copy_from);
  const { copy_from, copy_bot_name, hm_order_id } = copy ?? {};
  expect(copy_bot_name).toBe('High and low water');
  const leader = await ask(`FM_HOST/dual_auto/invest/?hm_order_id=${copy_from}`);
  expect(leader).toMatchObject({ hm_order_id: copy_from, strategy_state: 'running' });
  expect(Object.keys(leader)).not.toContain('note');
  const { list } = await ask(`FM_HOST/dual_auto/copy/invests/?copy_from=${copy_from}`);
  expect(jsonObjectsIn(list).map((listedCopy) => listedCopy.hm_order_id)).toEqual([hm_order_id]);

  const chart = await ask(`FM_HOST/dual_auto/invest/cycle/balances_line/?hm_order_id=${copy_from}`);
  const points = jsonObjectsIn(chart.list);
  // One point for each day of the demo history.
  expect(points.length).toBeGreaterThan(25);
  // The initial investment of the bot.
  expect(points[0]?.amount).toBe('2500');
  await change('dual_auto/note', { hm_order_id, hm_order_type: 'dual_auto', note: 'Like hers' });
  // The same endpoint that hides the note of the leader's bot returns it for the user's own bot.
  expect(await ask(`FM_HOST/dual_auto/invest/?hm_order_id=${hm_order_id}`)).toMatchObject({
    note: 'Like hers',
  });
});

test('lends the trial fund only once', async () => {
  const { activity } = await ask('FM_HOST/dual/activity/current/');
  const { activity_id, activity_name, activity_type, invest_amount }: JsonObject = isJsonObject(activity)
    ? activity
    : {};
  // "USDXO" is the index price in dollars.
  const market = 'base=BTC&quote=USDXO&currency=USDT&dual_type=DUAL_CURRENCY';
  const { products } = await ask(`FM_HOST/dual/activity/products/?activity_type=${activity_type}&${market}`);
  const { product_id, base_profit, profit_cos_ratio } = jsonObjectsIn(products)[0] ?? {};
  // The order sends back the product id and rates exactly as they were just quoted.
  const price = { product_id, base_profit, profit_cos_ratio };
  const trial = { escape_history: false, is_virtual_pro: true, client_order_id: 'trial' };
  const request = { activity_id, activity_name, ...price, invest_amount, ...trial };
  const firstOrder = await change('dual/activity/invest', request);
  // A repeated request with the same id returns the first order, one with another id is rejected.
  expect(await change('dual/activity/invest', request)).toEqual(firstOrder);
  // The new id makes this a second investment instead of a repetition, so it reaches the check
  // that the money is lent once.
  await expect(change('dual/activity/invest', { ...request, client_order_id: 'more' })).rejects.toThrow(
    'once',
  );
  expect(await ask('FM_HOST/dual/activity/current/')).toEqual({});
  expect(await ask('FM_HOST/dual/activity/show/')).toMatchObject({ joined: true });
  // A trial investment can't be redeemed early.
  const { client_dual_id } = firstOrder;
  await expect(ask(`FM_HOST/dual/redeem/info/?client_dual_id=${client_dual_id}`)).rejects.toThrow(
    'another state',
  );
});

test('a managed investment can be increased and reduced', async () => {
  const product_id = 'managed-btc';
  const amount = async () => {
    const products = await ask('FM_HOST/dual/management/products/');
    return jsonObjectsIn(products).find((product) => product.product_id === product_id)?.amount;
  };
  // Both deposits go into the same product and add up: 200 + 50 - 100 leaves the 150 expected
  // below.
  await change('dual/management/invest', { product_id, amount: '200' });
  await change('dual/management/invest', { product_id, amount: '50' });
  await change('dual/management/redeem', { product_id, amount: '100' });
  expect(await amount()).toBe('150');
  const records = await ask(`FM_HOST/dual/management/records/?product_id=${product_id}`);
  // Only the deposits, newest first.
  expect(jsonObjectsIn(records).map((record) => record.amount)).toEqual(['50', '200']);
});
