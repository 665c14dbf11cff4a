// Requests and responses of the real services for dual investments.
// No real server has confirmed yet what is "assumed".

import { baseAmount, coinAmount, fraction, multiple, price, quoteAmount, ratio, signed } from './amounts';
import { type Contracts, type Proof } from './contract';
import {
  allAssumed,
  anyFields,
  assumed,
  type Fields,
  listOf,
  type ObjectType,
  oneOf,
  optional,
} from './fields';
import {
  anyText,
  boolean,
  clientId,
  integer,
  looseBoolean,
  number,
  numeric,
  text,
  textList,
  timestampMs,
} from './values';

// The token identifies the API key. Its market and id are optional.
const apiKeyFields = { market: optional(text), cloudKeyId: optional(text) };
const clientIdField = { client_order_id: optional(clientId) };
const page = { limit: optional(integer), page_token: optional(text) };

// DUAL_BASE invests the base coin, which is sold if the price rises to the strike price. DUAL_CURRENCY invests `currency`, for
// which the base coin is bought if the price falls to it.
const side = { dual_type: oneOf('DUAL_BASE', 'DUAL_CURRENCY') };
// quote is the currency of the index, and can be dollars (USDXO). currency is the coin that is invested or paid out.
const pair = { base: text, quote: text, currency: text, ...side };
const precisions = { base_precision: optional(integer), currency_precision: optional(integer) };
const promotionFields = {
  extra: optional({
    activity_type: optional(text),
    activity_id: optional(text),
    extra_profit_mul: optional(multiple),
    expire_span_time: optional(integer),
    ...anyFields,
  }),
};
// base_profit × profit_cos_ratio is the yield of the whole term, not of a year.
const yieldFields = { product_id: text, base_profit: fraction, profit_cos_ratio: multiple };
const product = {
  ...yieldFields,
  ...pair,
  strike: price,
  start_time: optional(timestampMs),
  end_time: optional(timestampMs),
  expire_time: timestampMs,
  regular_profit_cos_ratio: optional(multiple),
  invest_min: coinAmount,
  invest_max: coinAmount,
  is_risk: optional(boolean),
  ...promotionFields,
  ...anyFields,
};

// Invested amount and payout of an early redemption, both in the invested coin. PROFIT_DECLINE: nothing was redeemed, as the
// payout is now lower than the requested one.
const redemption = oneOf(
  { dual_type: 'DUAL_BASE', base_amount: baseAmount, redeem_base_amount: baseAmount },
  { dual_type: 'DUAL_CURRENCY', currency_amount: quoteAmount, redeem_currency_amount: quoteAmount },
);
const redemptionRequest = { redeem_amount: coinAmount, ignore_check_profit: optional(boolean) };
const redemptionResponse = {
  status: oneOf('SUCCESS', 'PROFIT_DECLINE', 'UPDATE_TIMEOUT'),
  currentRefundInfo: optional(redemption),
};
// dual_filled is always in the base coin. Only the settlement of the paid coin isn't 0.
const order = {
  client_dual_id: text,
  client_order_id: assumed(optional(clientId)),
  ...pair,
  invest_tag: text,
  product_id: text,
  strike: price,
  index: price,
  create_time: timestampMs,
  expire_time: timestampMs,
  base_profit: fraction,
  base_settle_ratio: fraction,
  currency_settle_ratio: fraction,
  dual_filled: baseAmount,
  base_filled: baseAmount,
  currency_filled: quoteAmount,
  base_settlement: optional(baseAmount),
  currency_settlement: optional(quoteAmount),
  investment_state: oneOf(
    'INIT',
    'SUBMITTED',
    'CONFIRMED',
    'PARTIAL_FILLED',
    'FILLED',
    'CANCELLED',
    'REJECTED',
  ),
  settlement_state: oneOf('UNSETTLED', 'SETTLING', 'SETTLED', 'PAID'),
  delivery_price: optional(price),
  redeem_state: optional('REDEEMED'),
  redeem_time: optional(timestampMs),
  redeem_base_amount: optional(baseAmount),
  redeem_currency_amount: optional(quoteAmount),
  redemption: optional(redemption),
  ...precisions,
  ...promotionFields,
  ...anyFields,
};
const pageOf = (record: ObjectType) => ({
  has_more: boolean,
  next_token: optional(anyText),
  records: listOf(record),
});

// `target_…` are yearly yields, and `longest_period` is a term in days. `change_bound_min` is the distance from the purchase price, all other
// fractions are distances from the market price.
const cycleLimits = { target_min: optional(oneOf(fraction, '')), longest_period: optional(integer) };
const settingsByType: Record<string, Fields> = {
  cycle_buy: { buy_price: price, sell_price: optional(price), ...cycleLimits },
  // buy_price is the highest price at which it buys.
  adv_cycle_buy: {
    buy_bound_min: fraction,
    change_bound_min: optional(oneOf(fraction, '')),
    buy_price: optional(oneOf(price, '')),
    ...cycleLimits,
  },
  target_return: {
    target_return: fraction,
    target_min: oneOf(fraction, ''),
    target_max: oneOf(fraction, ''),
    longest_period: optional(integer),
  },
  price_limit: { price_limit: price, target_min: oneOf(fraction, ''), longest_period: integer },
  price_limit_bound: {
    price_limit_bound: fraction,
    bound_min: oneOf(fraction, ''),
    bound_max: oneOf(fraction, ''),
    longest_period: optional(integer),
  },
  // price_limit is the highest price at which it buys.
  price_limit_market_bound: {
    bound_min: oneOf(fraction, ''),
    price_limit: optional(oneOf(price, '')),
    target_min: oneOf(fraction, ''),
    longest_period: integer,
  },
};
// Settings that the user can change while the bot is running. Missing fields keep their value, "" removes it.
const changesByType: Record<string, Fields> = {
  cycle_buy: { sell_price: oneOf(price, '') },
  adv_cycle_buy: {},
  target_return: {
    target_return: fraction,
    target_min: oneOf(fraction, ''),
    target_max: oneOf(fraction, ''),
  },
  price_limit: { price_limit: price },
  price_limit_bound: {
    price_limit_bound: fraction,
    bound_min: oneOf(fraction, ''),
    bound_max: oneOf(fraction, ''),
  },
  price_limit_market_bound: {},
};
const formsByType = (settings: typeof settingsByType, commonFields: Fields) =>
  oneOf(...Object.entries(settings).map(([type, conf]) => ({ sub_order_type: type, conf, ...commonFields })));

const investedProduct = { base: text, ...yieldFields, server_ver: 2022093000 };
const manual = { ...investedProduct, invest_tag: text, ...clientIdField, ...anyFields };
// invest_tag is the strategy. The first ones buy the base coin, the others sell it.
const firstInvest = oneOf(
  {
    invest_tag: oneOf('dualCoinAuto', 'buyTheDip', 'autoManualBuytheDip'),
    currency_amount: quoteAmount,
    ...investedProduct,
  },
  {
    invest_tag: oneOf('takeProfitAuto', 'takeProfit', 'autoManualTakeProfit'),
    base_amount: baseAmount,
    ...investedProduct,
  },
);
const creation = formsByType(settingsByType, {
  invest_tag: text,
  base: text,
  hm_order_type: 'dual_auto',
  first_invest: firstInvest,
  auto_state: optional(oneOf('open', 'close')),
  copy_from: optional(text),
  ...clientIdField,
});

const bot = { hm_order_id: text, hm_order_type: 'dual_auto' };
// Settings of all types, as they appear in the records of bots. `settingsByType` has those of the requests.
const settings = {
  buy_price: optional(oneOf(price, '')),
  sell_price: optional(oneOf(price, '')),
  buy_bound_min: optional(oneOf(fraction, '')),
  change_bound_min: optional(oneOf(fraction, '')),
  price_limit: optional(oneOf(price, '')),
  price_limit_bound: optional(oneOf(fraction, '')),
  bound_min: optional(oneOf(fraction, '')),
  bound_max: optional(oneOf(fraction, '')),
  target_return: optional(oneOf(fraction, '')),
  target_min: optional(oneOf(fraction, '')),
  target_max: optional(oneOf(fraction, '')),
  longest_period: optional(integer),
  select_product_prefer: optional(number),
};
// prepare_conf has the changed settings, which apply from the next round. origin_invest_amount is in `currency`, whichever coin was
// invested, and auto_static in the coin that was invested first. The coin of current_invest_amount is unknown.
const botRecord = {
  ...bot,
  client_order_id: assumed(optional(clientId)),
  sub_order_type: oneOf(...Object.keys(settingsByType)),
  invest_tag: text,
  cate_type: text,
  base: text,
  // Only reliable for copied or shared bots.
  quote: optional(text),
  currency: text,
  ...precisions,
  hm_order_conf: settings,
  prepare_conf: optional(settings),
  note: optional(anyText),
  origin_dual_type: oneOf('DUAL_BASE', 'DUAL_CURRENCY'),
  current_dual_type: oneOf('DUAL_BASE', 'DUAL_CURRENCY'),
  strategy_state: oneOf('init', 'investIn', 'running', 'closed'),
  true_strategy_state: oneOf('running', 'waitRelease'),
  sub_state: oneOf('running', 'changed', 'undeal_closed', 'user_closed', 'redeem_closed'),
  prepare_state: oneOf('none', 'prepare_close'),
  origin_invest_amount: quoteAmount,
  current_invest_amount: coinAmount,
  hold_base_amount: baseAmount,
  hold_currency_amount: quoteAmount,
  current_base_income: signed(baseAmount),
  current_currency_income: signed(quoteAmount),
  total_base_income: signed(baseAmount),
  total_currency_income: signed(quoteAmount),
  change_price: optional(price),
  round: integer,
  create_time: timestampMs,
  close_time: optional(timestampMs),
  close_price: optional(price),
  stop_run_time: optional(timestampMs),
  stop_run_price: optional(price),
  auto_static: optional({
    investment: signed(quoteAmount),
    income: signed(quoteAmount),
    unsettle_income: signed(quoteAmount),
    rota: signed(ratio),
    apr: signed(ratio),
  }),
  transfer_bill: optional({
    ...allAssumed({ type: oneOf('transfer_in', 'transfer_out'), amount: coinAmount, coin: text }),
    time_cost_gt_minute: optional(number),
    ...anyFields,
  }),
  current_invest: optional(order),
  copy_from: optional(anyText),
  copy_bot_name: optional(anyText),
  // The leader's share of a copy's profit.
  share_ratio: assumed(optional(fraction)),
  ...anyFields,
};
const structuredInvestment = oneOf(
  { actual_type: 'dual_manual', cate_type: optional(oneOf(anyText, null)), data: order },
  { actual_type: text, cate_type: optional(oneOf(anyText, null)), data: botRecord },
);

// Requires a signed-in user. Which of the tokens is sent is unknown.
const anyToken: Proof[] = ['Access', 'Spot', 'AccessAndSpot', 'FullToken'];
/** Fields that identify a group's products. Their names are assumed. */
const group = allAssumed({
  base: text,
  quote: text,
  currency: text,
  dual_type: oneOf('DUAL_BASE', 'DUAL_CURRENCY'),
});
const permission = { status: oneOf('REVIEWING', 'ACCEPTED', 'REJECTED') };
const managedProduct = {
  product_id: text,
  ...allAssumed({
    base: text,
    currency: text,
    coin: text,
    apr: signed(ratio),
    invest_min: coinAmount,
    invest_max: coinAmount,
    amount: coinAmount,
  }),
};

const managedRecord = allAssumed({ create_time: timestampMs, coin: text, amount: coinAmount });

export const dual: Contracts = {
  'GET {FM_HOST|FMHostV2}/dual/static/group/': {
    tokens: anyToken,
    query: {},
    response: {
      groups: optional(listOf({ ...group, smart_list: optional(listOf(product)), ...anyFields })),
      show_return: optional(looseBoolean),
      ...anyFields,
    },
  },
  'GET {FM_HOST|FMHostV2}/dual/show/group/': {
    tokens: anyToken,
    query: {},
    response: { list: optional(listOf({ ...group, sort: numeric, ...anyFields })), ...anyFields },
  },
  'GET FM_HOST/dual/show/hot_table/': {
    tokens: [...anyToken, 'None'],
    query: {},
    response: listOf({ ...group, products: optional(listOf(product)), ...anyFields }),
  },
  'GET FM_HOST/dual/activity/first_pro_list/': {
    tokens: anyToken,
    query: {},
    response: { products: optional(listOf(product)), ...anyFields },
  },

  // end_time is the time when the list was opened. Only has_more tells whether there are more pages.
  'GET FM_HOST/dual/invest/records/': {
    tokens: anyToken,
    query: { end_time: timestampMs, ...page },
    response: pageOf(order),
  },
  'POST FM_HOST/dual/invest/paids/': { tokens: anyToken, body: page, response: pageOf(order) },
  'POST FM_HOST/structured/invest/{records|paids}/': {
    tokens: anyToken,
    body: page,
    response: pageOf(structuredInvestment),
  },
  'GET FM_HOST/dual/unpaid_records/': {
    tokens: anyToken,
    query: {},
    response: { dual_currency_count: integer, dual_base_count: integer, dual_count: integer, ...anyFields },
  },

  'GET FM_HOST/dual/activity/show/': {
    tokens: 'AccessAndSpot',
    query: {},
    response: { joined: optional(boolean), white_region: optional(boolean), ...anyFields },
  },
  'POST FM_HOST/dual/activity/invest/': {
    tokens: anyToken,
    body: {
      activity_id: text,
      activity_name: text,
      ...yieldFields,
      invest_amount: coinAmount,
      escape_history: optional(boolean),
      is_virtual_pro: boolean,
      ...clientIdField,
    },
  },

  // timespan 1 returns all products that expire at start_time.
  'GET FM_HOST/dual/products/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: {
      ...pair,
      start_time: optional(timestampMs),
      timespan: optional(integer),
      min_strike: optional(price),
      max_strike: optional(price),
    },
    response: { products: assumed(listOf(product)) },
  },
  'GET FM_HOST/dual/products/search/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { product_id: text, ...anyFields },
    response: { products: listOf(product) },
  },
  // By strike price, or by distance from the market price.
  'GET FM_HOST/dual/products/select/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: {
      ...pair,
      strike: optional(price),
      bound_min: optional(oneOf(fraction, '')),
      target_min: optional(oneOf(fraction, '')),
      longest_period: optional(integer),
    },
    response: { products: assumed(listOf(product)) },
  },
  // product_ids are separated by commas.
  'GET FM_HOST/dual/products/price/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { base: text, product_ids: text, is_vip: optional(oneOf(true, false)) },
    response: { prices: assumed(listOf({ ...yieldFields, ...anyFields })) },
  },
  // Fields that a promotion adds to a product are sent back with the investment.
  'POST FM_HOST/dual/invest/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: oneOf({ base_amount: baseAmount, ...manual }, { currency_amount: quoteAmount, ...manual }),
    response: { client_dual_id: text },
  },
  'GET FM_HOST/dual/invest/info/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { base: text, client_dual_id: text },
    response: order,
  },
  'POST FM_HOST/dual/invest/{collect|cancel}/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { client_dual_id: text, ...clientIdField },
  },
  'GET FM_HOST/dual/redeem/info/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { client_dual_id: text },
    response: redemption,
  },
  'POST FM_HOST/dual/redeem/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { client_dual_id: text, ...redemptionRequest, ...clientIdField },
    response: redemptionResponse,
  },

  'GET FM_HOST/dual/activity/current/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: {},
    response: {
      activity: assumed(
        optional({
          activity_id: text,
          activity_type: text,
          activity_name: text,
          coin: assumed(text),
          invest_amount: coinAmount,
        }),
      ),
    },
  },
  'GET FM_HOST/dual/activity/products/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { activity_type: text, ...pair },
    response: { products: assumed(listOf(product)) },
  },
  'GET FM_HOST/dual/activity/paids/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: page,
    response: pageOf(order),
  },
  'POST FM_HOST/dual/activity/end/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { activity_id: text, activity_type: text, client_dual_id: text, ...clientIdField },
  },

  // Users who are no longer accepted keep their existing investments.
  'GET FM_HOST/dual/management/{permission|entrust/permission}/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: {},
    response: permission,
  },
  'GET FM_HOST/dual/management/products/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: {},
    response: listOf({ ...managedProduct, enabled: boolean, ...anyFields }),
  },
  'GET FM_HOST/dual/management/entrust/products/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: {},
    response: listOf({ ...managedProduct, investable: boolean, ...anyFields }),
  },
  'GET FM_HOST/dual/management/records/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { product_id: text, ...page },
    response: listOf(managedRecord),
  },
  // page_token is "" for the first page.
  'GET FM_HOST/dual/management/entrust/records/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { product_id: text, limit: integer, page_token: anyText },
    response: { records: listOf(managedRecord), next_token: optional(anyText), ...anyFields },
  },
  'POST FM_HOST/dual/management/{invest|redeem|entrust/invest}/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { product_id: text, amount: coinAmount, ...clientIdField },
  },

  'GET FM_HOST/dual_auto/invest/': {
    tokens: 'AccessAndSpot',
    query: { hm_order_id: text, ...apiKeyFields },
    response: botRecord,
  },
  // The response is assumed: the value of the bot by day, in `currency`.
  'GET FM_HOST/dual_auto/invest/cycle/balances_line/': {
    tokens: 'AccessAndSpot',
    query: { hm_order_id: text, ...apiKeyFields },
    response: { list: assumed(listOf(allAssumed({ timestamp: timestampMs, amount: coinAmount }))) },
  },
  // The user's own copies, the newest first. The request for a single copy has an empty response if there is none.
  'GET FM_HOST/dual_auto/copy/invest/': {
    tokens: 'AccessAndSpot',
    query: { copy_from: text, ...apiKeyFields },
  },
  'GET FM_HOST/dual_auto/copy/invests/': {
    tokens: 'AccessAndSpot',
    query: { copy_from: text, ...apiKeyFields },
    response: { list: assumed(listOf(botRecord)) },
  },
  // Only the paths of the next two requests are known. Amounts are in the coin that was invested first.
  'POST FM_HOST/dual_auto/invest/invest_in_check/': {
    tokens: 'AccessAndSpot',
    body: { hm_order_id: text, amount: optional(coinAmount) },
    response: allAssumed({ min_amount: coinAmount, max_amount: coinAmount }),
  },
  'POST FM_HOST/dual_auto/invest/invest_in/': {
    tokens: 'AccessAndSpot',
    body: { hm_order_id: text, amount: coinAmount, ...clientIdField },
    response: anyFields,
  },
  'POST FM_HOST/dual_auto/invest/invest_out_check/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { hm_order_id: text, amount: optional(coinAmount) },
    response: allAssumed({ min_amount: coinAmount, max_amount: coinAmount }),
  },
  'POST FM_HOST/dual_auto/invest/invest_out/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { hm_order_id: text, amount: coinAmount, ...clientIdField },
  },

  'GET {FM_HOST|FMHostV2}/dual_auto/config/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: {},
    response: {
      support_coins: listOf({ base: text, quote: text, currencies: textList, ...anyFields }),
      ...anyFields,
    },
  },
  'POST FM_HOST/dual_auto/invest/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: creation,
    response: { hm_order_id: assumed(text) },
  },
  'POST FM_HOST/dual_auto/{close|close/cancel|transfer/cancel}/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { ...bot, ...clientIdField },
  },
  'POST FM_HOST/dual_auto/redeem/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { ...bot, ...redemptionRequest, ...clientIdField },
    response: redemptionResponse,
  },
  'POST FM_HOST/dual_auto/params/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: formsByType(changesByType, { ...bot, ...clientIdField }),
  },
  'POST FM_HOST/dual_auto/note/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: { ...bot, note: anyText, ...clientIdField },
  },
  'GET FM_HOST/dual_auto/share/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { name: text },
    response: botRecord,
  },
  'GET FM_HOST/dual_auto/origin_order/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { hm_order_id: text },
    response: botRecord,
  },
  'GET FM_HOST/dual_auto/origin_orders/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { hm_order_id: text },
    response: {
      list: listOf(botRecord),
      total_static: {
        hold_base_amount: baseAmount,
        income: signed(quoteAmount),
        investment: signed(quoteAmount),
        ...anyFields,
      },
    },
  },
  // The newest first. Each round starts with "open" and ends with close, revoke or redeem; income is its interest.
  'GET FM_HOST/dual_auto/trades/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: { hm_order_id: text, ...apiKeyFields },
    response: {
      list: listOf(
        allAssumed({
          type: oneOf('open', 'close', 'revoke', 'redeem', 'transfer_in', 'transfer_out'),
          round: integer,
          coin: text,
          amount: coinAmount,
          income: optional(signed(quoteAmount)),
          time: timestampMs,
          client_order_id: optional(clientId),
        }),
      ),
    },
  },
};
