import { afterEach, beforeEach, expect, test } from 'vitest';
import { demoAuthHeaders } from '../contracts/demoAuthHeaders';
import type { JsonObject } from '../market/wire';
import { type Sandbox, startSandbox } from '../startSandbox';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
});
afterEach(() => sandbox.close());

let lastId = 0;
/** Sends a request as the signed-in user. Changes get a new id. */
const ask = async (path: string, body?: JsonObject, method = body ? 'POST' : 'GET'): Promise<JsonObject> => {
  const text = body && JSON.stringify({ client_order_id: String((lastId += 1)), ...body });
  const response = await fetch(`${sandbox.origin}/${path}`, {
    method,
    headers: { ...demoAuthHeaders(method, path, text), ...(text && { 'Content-Type': 'application/json' }) },
    body: text,
  });
  const { code, message, data } = (await response.json()) as {
    code: number;
    message: string;
    data: JsonObject;
  };
  if (code) throw new Error(`${code} ${message}`);
  return data;
};
const futures = (path: string, body?: JsonObject, method?: string) =>
  ask(`futureApiHostV2/${path}`, body, method);
/** Calls a sandbox switch, which changes prices, the time or the account from outside. */
const callSwitch = (path: string, body: JsonObject) =>
  fetch(`${sandbox.origin}/sandbox/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

const place = (body: JsonObject) => futures('apis/fapi/v2/order', body);

const symbol = 'BTC.PERP/USDT';
// The app sends `confirmed_sensitive` with each order. Large ones require a verification, whose id is `txn_id`.
const order = { accountType: 'trader', symbol, position_side: 'BOTH', confirmed_sensitive: true, txn_id: '' };

test('the stops of an order protect its position, and both are in the history', async () => {
  await futures('symbol_config/leverage', { symbol, leverage: '5' });
  await futures('symbol_config/isolated_mode', { symbol, isolated_mode: 'ISOLATED' });
  expect(await futures(`symbol_config?symbol=${symbol}`)).toMatchObject({
    leverage: '5',
    isolated_mode: 'ISOLATED',
  });
  const { id } = await place({ ...order, type: 'MARKET', side: 'BUY', spending: '5000' });
  const stop = {
    accountType: 'trader',
    symbol,
    side: 'SELL',
    position_side: 'LONG',
    type: 'CLOSE',
    trigger_price_type: 'LASTPRICE',
  };
  // A take-profit above the current price of about 68,000, and a stop-loss below it.
  for (const [trigger_type, trigger_price] of [
    ['GREATER_EQUAL', '80000'],
    ['LESS_EQUAL', '66000'],
  ])
    await futures('smart_trigger', { ...stop, trigger_order_id: id, trigger_type, trigger_price });

  const { positions } = await futures('account');
  const [{ position_id } = { position_id: '' }] = positions as JsonObject[];
  expect(positions).toMatchObject([{ symbol, isolated_mode: 'ISOLATED', leverage: '5' }]);
  expect(
    await futures(`smart_trigger/active?trigger_function=ORDER,POSITION&position_ids=${position_id}`),
  ).toMatchObject({
    triggers: [
      { trigger_type: 'LESS_EQUAL' },
      { trigger_type: 'GREATER_EQUAL', trigger_position_id: position_id },
    ],
  });
  // Stops of orders and positions are only listed if the request asks for them.
  expect(await futures('smart_trigger/active')).toMatchObject({ triggers: [] });

  // The price falls below the stop-loss.
  await callSwitch('price', { coin: 'BTC', factor: 0.95 });
  await callSwitch('clock', { shift: 5000 });
  expect(await futures('account')).toMatchObject({ positions: [] });
  expect(await futures(`positions/${position_id}/orders`)).toMatchObject({
    orders: [
      { id, side: 'BUY' },
      { side: 'SELL', source: 'TRIGGER', status: 'closed' },
    ],
  });
  expect(await futures('positions/history')).toMatchObject({ positions: [{ position_id }] });
  const { cashflows } = await futures(
    `positions/cashflow_summary?position_ids=${position_id}&is_active=false`,
  );
  expect(cashflows).toMatchObject({
    [String(position_id)]: { items: [{ type: 'fee' }, { type: 'profit' }] },
  });
});

test('returns orders in pages, and places an order only once for its id', async () => {
  const distantOrder = { side: 'BUY', amount: '0.001' };
  const batch = Array.from({ length: 5 }, (_, i) => ({
    ...distantOrder,
    position_side: 'BOTH',
    price: String(50_000 + i),
  }));
  await futures('order/batch', { symbol, orders: batch, confirmed_sensitive: true });
  const firstPage = await futures(`orders/active?symbol=${symbol}&symbol_type=PERP&limit=3`);
  expect(firstPage).toMatchObject({ orders: [{ price: '50004' }, { price: '50003' }, { price: '50002' }] });
  const secondPage = await futures(`orders/active?limit=3&page_cursor=${firstPage.next_page_cursor}`);
  expect(secondPage).toMatchObject({
    orders: [{ price: '50001' }, { price: '50000' }],
    next_page_cursor: '',
  });

  const repeatedOrder = { ...order, ...distantOrder, type: 'LIMIT', price: '40000', client_order_id: 'mine' };
  expect(await place(repeatedOrder)).toEqual(await place(repeatedOrder));
  const { orders } = await futures('orders/active?limit=50');
  // Five orders of the batch and this one, although it was sent twice.
  expect(orders).toHaveLength(6);
  const [newest] = orders as JsonObject[];
  await futures(`order/${newest?.id}`, undefined, 'DELETE');
  expect(await futures('orders/history?limit=1')).toMatchObject({ orders: [{ status: 'canceled' }] });
});

test.each([
  ['a large order without a verification', { type: 'LIMIT', price: '60000', amount: '1' }, '40300993'],
  // The account has 4000 USDT, which cover 40,000 at the default leverage of 10. 0.7 BTC cost more.
  ['an order that exceeds the margin', { type: 'MARKET_QTY', amount: '0.7' }, '-2010'],
])('rejects %s', async (_name, details, code) => {
  await expect(place({ ...order, side: 'BUY', ...details })).rejects.toThrow(code);
});

test('opens the futures account on request, and returns its fees, leverage limits, transfers and balances', async () => {
  // The demo user has futures funds from the start, but gets the token for this account only after opening it.
  const tokens = () => ask('accountServiceHost/account/trading_tokens', {});
  expect(await tokens()).not.toHaveProperty('trader');
  await futures('account/open', {});
  expect(await tokens()).toHaveProperty('trader');
  expect(await ask('rebateHost/user_fees?pairs=BTC.PERP%2FUSDT&pairs=BTC%2FUSDT')).toMatchObject({
    fee_rates: [{ pair: symbol, taker_fee_rate: '0.0005' }, { pair: 'BTC/USDT' }],
  });
  // The last row is the tier of the smallest positions.
  const [config] = (await futures(`leverage_config?symbol=${symbol}`)) as unknown as { rows: JsonObject[] }[];
  expect(config?.rows.at(-1)).toMatchObject({ row_num: 1, max_leverage: 100, notional_min: '0' });
  expect(await ask('walletApiHost/transfer_records/?limit=10')).toMatchObject({
    records: [{ direction: 'bot-trader', amount: '4000' }],
  });
  // "vujzxy" stands for demo money.
  await ask('balanceApiHostV2/trader_account/vujzxy/apply', {});
  expect(await ask('balanceApiHostV2/trader_account/vujzxy/is_applied')).toEqual({ is_applied: true });
  // Demo money has no value, so the total is still that of the 4000 USDT.
  const days = 'tz_offset=0&started_ts=0&ended_ts=9000000000000';
  const { history } = await ask(`balanceApiHostV2/trader_account/balances_history?${days}`);
  expect((history as JsonObject[]).at(-1)).toMatchObject({ assets: '4000' });
});

test('opens, increases and closes a one-click position', async () => {
  const leg = { base: 'BTC.PERP', leverage: '10', side: 'BUY', mode: 'Market', price: '' };
  const { hm_order_id: id } = await ask('tradingBotApiHost/futures_lite/', {
    key_id: '',
    quote: 'USDT',
    hm_order_data: { quote_invest: '100', portfolio: [leg] },
  });
  const path = `tradingBotApiHost/futures_lite/${id}`;
  // `ask` throws if this check fails.
  await ask(`${path}/add_position_check/`, { hm_order_id: id, quote_invest: '50' });
  await ask(`${path}/add_position/`, { hm_order_id: id, quote_invest: '50' });
  expect(await ask(`${path}/`)).toMatchObject({
    status: 'open',
    hm_order_data: {
      quote_invest: '150',
      portfolio: [{ base: 'BTC.PERP', position_id: expect.any(String) }],
    },
  });
  await ask(`${path}/cancel/`, {});
  const { hm_order_data } = await ask(`${path}/`);
  expect((hm_order_data as JsonObject).strategy_quit_time).toBeGreaterThan(0);
  const { results } = await ask('tradingBotApiHost/futures_lite/trade_history?base=BTC.PERP&quote=USDT');
  expect(results).toMatchObject([{ side: 'BUY' }, { side: 'BUY' }, { side: 'SELL' }]);
});

test('changes the leverage and closes a position as if on another device', async () => {
  await place({ ...order, type: 'MARKET_QTY', side: 'BUY', amount: '0.01' });
  await callSwitch('futures/leverage', { symbol, leverage: 20 });
  expect(await futures('account')).toMatchObject({ positions: [{ symbol, leverage: '20' }] });
  await callSwitch('futures/close', { symbol });
  expect(await futures('account')).toMatchObject({ positions: [] });
});

// Prop trading: the exchange provides the funds of a stage, and the user trades with them.
test('a funded stage pays for positions, and their result counts for the stage', async () => {
  const readStage = () => ask('tradingBotApiHost/futures_lite/prop_trading');
  const open = (quote_invest: string) =>
    ask('tradingBotApiHost/futures_lite/', {
      quote: 'USDT',
      hm_order_data: {
        quote_invest,
        investment_from: 'FUTURES_LITE_PROP_TRADING_REAL',
        portfolio: [{ base: 'BTC.PERP', leverage: '10', side: 'BUY', mode: 'Market' }],
      },
    });
  await expect(open('100')).rejects.toThrow('no stage');
  await callSwitch('futures/stage', { funds: '1000' });
  await expect(open('1001')).rejects.toThrow('-2010');
  const { hm_order_id } = await open('500');
  // The exchange gets the profit, too, so the position isn't part of the user's balance.
  expect(JSON.stringify(await ask('balanceApiHostV2/balances_full'))).not.toContain(`"${hm_order_id}"`);
  await callSwitch('price', { coin: 'BTC', factor: 0.99 });
  await callSwitch('clock', { shift: 2000 });
  const { tracking } = await readStage();
  // A position of 5000 loses 1%, which is 50. Dividing by 10 allows a difference of 5, for fees.
  expect(Number((tracking as JsonObject).total_pnl) / 10).toBeCloseTo(-5, 0);
  await expect(
    ask(`tradingBotApiHost/futures_lite/${hm_order_id}/add_position/`, { hm_order_id, quote_invest: '50' }),
  ).rejects.toThrow("can't add_position");
  await callSwitch('futures/close', { hm_order_id });
  const closed = await readStage();
  expect(closed).toMatchObject({ type: 'multi_rich_real', stage: { stage_init_funds: '1000' } });
  // The loss of 50, and fees of 0.05% for opening and closing.
  expect(Number((closed.tracking as JsonObject).total_pnl) / 10).toBeCloseTo(-5.5, 0);
});

test('returns the risks that the user has accepted on the website', async () => {
  expect(await ask('getUserDisclaimers')).toEqual({ items: [] });
  await ask('getUserDisclaimers', { item: 'quotation_innovative_tag' });
  expect(await ask('getUserDisclaimers')).toEqual({ items: ['quotation_innovative_tag'] });
});
