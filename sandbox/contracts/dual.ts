// Describes requests and responses of the real services for dual investments.

import type { Proof, Rows } from './row';

// Accepted tokens (`[]`: any), request and response by path: see row.ts. The notation of fields.ts, in short: `a?` can be
// missing, `~a` is assumed, `a:x|y` is one of these values, `a:x|x` always x, and `a:Price|` can be empty. "…" allows further
// fields, and "/" separates alternative forms. Types such as `blank` and `never` are explained at `validators` in fields.ts: a
// `flag` is true or false, a `toggle` can also be 0 or 1. Units such as `Coin` and `Ratio` are explained in figures.ts.

// The token identifies the API key. Its market and id are optional.
const apiKeyFields = 'market? cloudKeyId?';
const clientIdField = 'client_order_id?:ownId';
const page = 'limit?:count page_token?';

// DUAL_BASE invests the base coin, which is sold if the price rises to the strike price. DUAL_CURRENCY invests `currency`, for
// which the base coin is bought if the price falls to it.
const side = 'dual_type:DUAL_BASE|DUAL_CURRENCY';
// quote is the currency of the index, and can be dollars (USDXO). currency is the coin that is invested or paid out.
const pair = `base quote currency ${side}`;
const precisions = 'base_precision?:count currency_precision?:count';
const promotionFields =
  'extra?{activity_type? activity_id? extra_profit_mul?:Times expire_span_time?:count …}';
// base_profit × profit_cos_ratio is the yield of the whole term, not of a year.
const yieldFields = 'product_id base_profit:Fraction profit_cos_ratio:Times';
const product =
  `${yieldFields} ${pair} strike:Price start_time?:ms end_time?:ms expire_time:ms regular_profit_cos_ratio?:Times ` +
  `invest_min:Coin invest_max:Coin is_risk?:flag ${promotionFields} …`;

// Invested amount and payout of an early redemption, both in the invested coin. PROFIT_DECLINE: nothing was redeemed, as the
// payout is now lower than the requested one.
const redemption =
  'dual_type:DUAL_BASE|DUAL_BASE base_amount:Base redeem_base_amount:Base / ' +
  'dual_type:DUAL_CURRENCY|DUAL_CURRENCY currency_amount:Quote redeem_currency_amount:Quote';
const redemptionRequest = 'redeem_amount:Coin ignore_check_profit?:flag';
const redemptionResponse = `status:SUCCESS|PROFIT_DECLINE|UPDATE_TIMEOUT currentRefundInfo?{${redemption}}`;
// dual_filled is always in the base coin. Only the settlement of the paid coin isn't 0.
const order =
  `client_dual_id ~client_order_id?:ownId ${pair} invest_tag product_id strike:Price index:Price create_time:ms expire_time:ms ` +
  'base_profit:Fraction base_settle_ratio:Fraction currency_settle_ratio:Fraction dual_filled:Base ' +
  'base_filled:Base currency_filled:Quote base_settlement?:Base currency_settlement?:Quote ' +
  'investment_state:INIT|SUBMITTED|CONFIRMED|PARTIAL_FILLED|FILLED|CANCELLED|REJECTED ' +
  'settlement_state:UNSETTLED|SETTLING|SETTLED|PAID delivery_price?:Price ' +
  'redeem_state?:REDEEMED|REDEEMED redeem_time?:ms redeem_base_amount?:Base redeem_currency_amount?:Quote ' +
  `redemption?{${redemption}} ${precisions} ${promotionFields} …`;
const pageOf = (record: string) => `has_more:flag next_token?:blank records[${record}]`;

// `target_…` are yearly yields, and `longest_period` is a term in days. `change_bound_min` is the distance from the purchase price, all other
// fractions are distances from the market price.
const cycleLimits = 'target_min?:Fraction| longest_period?:count';
const settingsByType: Record<string, string> = {
  cycle_buy: `buy_price:Price sell_price?:Price ${cycleLimits}`,
  // buy_price is the highest price at which it buys.
  adv_cycle_buy: `buy_bound_min:Fraction change_bound_min?:Fraction| buy_price?:Price| ${cycleLimits}`,
  target_return: 'target_return:Fraction target_min:Fraction| target_max:Fraction| longest_period?:count',
  price_limit: 'price_limit:Price target_min:Fraction| longest_period:count',
  price_limit_bound:
    'price_limit_bound:Fraction bound_min:Fraction| bound_max:Fraction| longest_period?:count',
  // price_limit is the highest price at which it buys.
  price_limit_market_bound:
    'bound_min:Fraction| price_limit?:Price| target_min:Fraction| longest_period:count',
};
// Settings that the user can change while the bot is running. Missing fields keep their value, "" removes it.
const changesByType: Record<string, string> = {
  cycle_buy: 'sell_price:Price|',
  adv_cycle_buy: '',
  target_return: 'target_return:Fraction target_min:Fraction| target_max:Fraction|',
  price_limit: 'price_limit:Price',
  price_limit_bound: 'price_limit_bound:Fraction bound_min:Fraction| bound_max:Fraction|',
  price_limit_market_bound: '',
};
const formsByType = (settings: typeof settingsByType, commonFields: string) =>
  Object.entries(settings)
    .map(([kind, conf]) => `sub_order_type:${kind}|${kind} conf{${conf}} ${commonFields}`)
    .join(' / ');

const investedProduct = `base ${yieldFields} server_ver:2022093000|2022093000`;
const manual = `${investedProduct} invest_tag ${clientIdField} …`;
// invest_tag is the strategy. The first form buys the base coin, the second one sells it.
const firstInvest =
  `invest_tag:dualCoinAuto|buyTheDip|autoManualBuytheDip currency_amount:Quote ${investedProduct} / ` +
  `invest_tag:takeProfitAuto|takeProfit|autoManualTakeProfit base_amount:Base ${investedProduct}`;
const creation = formsByType(
  settingsByType,
  `invest_tag base hm_order_type:dual_auto|dual_auto first_invest{${firstInvest}} auto_state?:open|close copy_from? ${clientIdField}`,
);

const bot = 'hm_order_id hm_order_type:dual_auto|dual_auto';
// Settings of all types, as they appear in the records of bots. `settingsByType` has those of the requests.
const settings =
  'buy_price?:Price| sell_price?:Price| buy_bound_min?:Fraction| change_bound_min?:Fraction| price_limit?:Price| ' +
  'price_limit_bound?:Fraction| bound_min?:Fraction| bound_max?:Fraction| target_return?:Fraction| target_min?:Fraction| ' +
  'target_max?:Fraction| longest_period?:count select_product_prefer?:number';
// prepare_conf has the changed settings, which apply from the next round. origin_invest_amount is in `currency`, whichever coin was
// invested, and auto_static in the coin that was invested first. The coin of current_invest_amount is unknown.
const botRecord =
  `${bot} ~client_order_id?:ownId sub_order_type:${Object.keys(settingsByType).join('|')} invest_tag cate_type ` +
  // quote is only reliable for copied or shared bots.
  `base quote? currency ${precisions} ` +
  `hm_order_conf{${settings}} prepare_conf?{${settings}} note?:blank ` +
  'origin_dual_type:DUAL_BASE|DUAL_CURRENCY current_dual_type:DUAL_BASE|DUAL_CURRENCY ' +
  'strategy_state:init|investIn|running|closed true_strategy_state:running|waitRelease ' +
  'sub_state:running|changed|undeal_closed|user_closed|redeem_closed prepare_state:none|prepare_close ' +
  'origin_invest_amount:Quote current_invest_amount:Coin hold_base_amount:Base hold_currency_amount:Quote ' +
  'current_base_income:±Base current_currency_income:±Quote total_base_income:±Base total_currency_income:±Quote ' +
  'change_price?:Price round:count create_time:ms close_time?:ms close_price?:Price stop_run_time?:ms ' +
  'stop_run_price?:Price ' +
  'auto_static?{investment:±Quote income:±Quote unsettle_income:±Quote rota:±Ratio apr:±Ratio} ' +
  'transfer_bill?{~type:transfer_in|transfer_out ~amount:Coin ~coin time_cost_gt_minute?:number …} ' +
  // The leader's share of a copy's profit. The name share_ratio is assumed.
  `current_invest?{${order}} copy_from?:blank copy_bot_name?:blank ~share_ratio?:Fraction …`;
const structuredInvestment =
  `actual_type:dual_manual|dual_manual cate_type?:blank|null data{${order}} / ` +
  `actual_type cate_type?:blank|null data{${botRecord}}`;

// Requires a signed-in user. Which of the tokens is sent is unknown.
const anyToken: Proof[] = ['Access', 'Spot', 'AccessAndSpot', 'FullToken'];
/** Fields that identify a group's products. Their names are assumed. */
const group = '~base ~quote ~currency ~dual_type:DUAL_BASE|DUAL_CURRENCY';
/** A request whose path is assumed. */
const assumedRequest = (request: string, response?: string): Rows[`GET ${string}`] => [
  'AccessAndSpot',
  request,
  response,
];
const permission = 'status:REVIEWING|ACCEPTED|REJECTED';
const managedProduct =
  'product_id ~base ~currency ~coin ~apr:±Ratio ~invest_min:Coin ~invest_max:Coin ~amount:Coin';

const managedRecord = '~create_time:ms ~coin ~amount:Coin';

export const dual: Rows = {
  'GET {FM_HOST|FMHostV2}/dual/static/group/': [
    anyToken,
    '',
    `groups?[${group} smart_list?[${product}] …] show_return?:toggle …`,
  ],
  'GET {FM_HOST|FMHostV2}/dual/show/group/': [anyToken, '', `list?[${group} sort:figure …] …`],
  'GET FM_HOST/dual/show/hot_table/': [[...anyToken, 'None'], '', `[${group} products?[${product}] …]`],
  'GET FM_HOST/dual/activity/first_pro_list/': [anyToken, '', `products?[${product}] …`],

  // end_time is the time when the list was opened. Only has_more tells whether there are more pages.
  'GET FM_HOST/dual/invest/records/': [anyToken, `end_time:ms ${page}`, pageOf(order)],
  'POST FM_HOST/dual/invest/paids/': [anyToken, page, pageOf(order)],
  'POST FM_HOST/structured/invest/{records|paids}/': [anyToken, page, pageOf(structuredInvestment)],
  'GET FM_HOST/dual/unpaid_records/': [
    anyToken,
    '',
    'dual_currency_count:count dual_base_count:count dual_count:count …',
  ],

  'GET FM_HOST/dual/activity/show/': ['AccessAndSpot', '', 'joined?:flag white_region?:flag …'],
  'POST FM_HOST/dual/activity/invest/': [
    anyToken,
    `activity_id activity_name ${yieldFields} invest_amount:Coin escape_history?:flag is_virtual_pro:flag ${clientIdField}`,
  ],

  // timespan 1 returns all products that expire at start_time.
  'GET FM_HOST/dual/products/': assumedRequest(
    `${pair} start_time?:ms timespan?:count min_strike?:Price max_strike?:Price`,
    `~products[${product}]`,
  ),
  'GET FM_HOST/dual/products/search/': assumedRequest('product_id …', `products[${product}]`),
  // By strike price, or by distance from the market price.
  'GET FM_HOST/dual/products/select/': assumedRequest(
    `${pair} strike?:Price bound_min?:Fraction| target_min?:Fraction| longest_period?:count`,
    `~products[${product}]`,
  ),
  // product_ids are separated by commas.
  'GET FM_HOST/dual/products/price/': assumedRequest(
    'base product_ids is_vip?:true|false',
    `~prices[${yieldFields} …]`,
  ),
  // Fields that a promotion adds to a product are sent back with the investment.
  'POST FM_HOST/dual/invest/': assumedRequest(
    `base_amount:Base ${manual} / currency_amount:Quote ${manual}`,
    'client_dual_id',
  ),
  'GET FM_HOST/dual/invest/info/': assumedRequest('base client_dual_id', order),
  'POST FM_HOST/dual/invest/{collect|cancel}/': assumedRequest(`client_dual_id ${clientIdField}`),
  'GET FM_HOST/dual/redeem/info/': assumedRequest('client_dual_id', redemption),
  'POST FM_HOST/dual/redeem/': assumedRequest(
    `client_dual_id ${redemptionRequest} ${clientIdField}`,
    redemptionResponse,
  ),

  'GET FM_HOST/dual/activity/current/': assumedRequest(
    '',
    '~activity?{activity_id activity_type activity_name ~coin invest_amount:Coin}',
  ),
  'GET FM_HOST/dual/activity/products/': assumedRequest(`activity_type ${pair}`, `~products[${product}]`),
  'GET FM_HOST/dual/activity/paids/': assumedRequest(page, pageOf(order)),
  'POST FM_HOST/dual/activity/end/': assumedRequest(
    `activity_id activity_type client_dual_id ${clientIdField}`,
  ),

  // Users who are no longer accepted keep their existing investments.
  'GET FM_HOST/dual/management/{permission|entrust/permission}/': assumedRequest('', permission),
  'GET FM_HOST/dual/management/products/': assumedRequest('', `[${managedProduct} enabled:flag …]`),
  'GET FM_HOST/dual/management/entrust/products/': assumedRequest(
    '',
    `[${managedProduct} investable:flag …]`,
  ),
  'GET FM_HOST/dual/management/records/': assumedRequest(`product_id ${page}`, `[${managedRecord}]`),
  // page_token is "" for the first page.
  'GET FM_HOST/dual/management/entrust/records/': assumedRequest(
    'product_id limit:count page_token:blank',
    `records[${managedRecord}] next_token?:blank …`,
  ),
  'POST FM_HOST/dual/management/{invest|redeem|entrust/invest}/': assumedRequest(
    `product_id amount:Coin ${clientIdField}`,
  ),

  'GET FM_HOST/dual_auto/invest/': ['AccessAndSpot', `hm_order_id ${apiKeyFields}`, botRecord],
  // The response is assumed: the value of the bot by day, in `currency`.
  'GET FM_HOST/dual_auto/invest/cycle/balances_line/': [
    'AccessAndSpot',
    `hm_order_id ${apiKeyFields}`,
    '~list[~timestamp:ms ~amount:Coin]',
  ],
  // The user's own copies, the newest first. The request for a single copy has an empty response if there is none.
  'GET FM_HOST/dual_auto/copy/invest/': ['AccessAndSpot', `copy_from ${apiKeyFields}`],
  'GET FM_HOST/dual_auto/copy/invests/': [
    'AccessAndSpot',
    `copy_from ${apiKeyFields}`,
    `~list[${botRecord}]`,
  ],
  // Only the paths of the next two requests are known. Amounts are in the coin that was invested first.
  'POST FM_HOST/dual_auto/invest/invest_in_check/': [
    'AccessAndSpot',
    'hm_order_id amount?:Coin',
    '~min_amount:Coin ~max_amount:Coin',
  ],
  'POST FM_HOST/dual_auto/invest/invest_in/': [
    'AccessAndSpot',
    `hm_order_id amount:Coin ${clientIdField}`,
    '…',
  ],
  'POST FM_HOST/dual_auto/invest/invest_out_check/': assumedRequest(
    'hm_order_id amount?:Coin',
    '~min_amount:Coin ~max_amount:Coin',
  ),
  'POST FM_HOST/dual_auto/invest/invest_out/': assumedRequest(`hm_order_id amount:Coin ${clientIdField}`),

  'GET {FM_HOST|FMHostV2}/dual_auto/config/': assumedRequest(
    '',
    'support_coins[base quote currencies:texts …] …',
  ),
  'POST FM_HOST/dual_auto/invest/': assumedRequest(creation, '~hm_order_id'),
  'POST FM_HOST/dual_auto/{close|close/cancel|transfer/cancel}/': assumedRequest(`${bot} ${clientIdField}`),
  'POST FM_HOST/dual_auto/redeem/': assumedRequest(
    `${bot} ${redemptionRequest} ${clientIdField}`,
    redemptionResponse,
  ),
  'POST FM_HOST/dual_auto/params/': assumedRequest(formsByType(changesByType, `${bot} ${clientIdField}`)),
  'POST FM_HOST/dual_auto/note/': assumedRequest(`${bot} note:blank ${clientIdField}`),
  'GET FM_HOST/dual_auto/share/': assumedRequest('name', botRecord),
  'GET FM_HOST/dual_auto/origin_order/': assumedRequest('hm_order_id', botRecord),
  'GET FM_HOST/dual_auto/origin_orders/': assumedRequest(
    'hm_order_id',
    `list[${botRecord}] total_static{hold_base_amount:Base income:±Quote investment:±Quote …}`,
  ),
  // The newest first. Each round starts with "open" and ends with close, revoke or redeem; income is its interest.
  'GET FM_HOST/dual_auto/trades/': assumedRequest(
    `hm_order_id ${apiKeyFields}`,
    'list[~type:open|close|revoke|redeem|transfer_in|transfer_out ~round:count ~coin ~amount:Coin ~income?:±Quote ' +
      '~time:ms ~client_order_id?:ownId]',
  ),
};
