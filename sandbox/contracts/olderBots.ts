// Requests and responses of the real services that create and change older bots.
// No real server has confirmed yet what is "assumed".
// The first matching path applies: `{type}` stands for all types without an entry of their own.

import {
  asNumber,
  baseAmount,
  coinAmount,
  fraction,
  multiple,
  notPositive,
  price,
  quoteAmount,
  signed,
  stopValue,
} from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import {
  anyObject,
  anyText,
  boolean,
  clientId,
  cursor,
  decimalText,
  id,
  integer,
  looseBoolean,
  never,
  numeric,
  priceDirection,
  text,
  textList,
  timestamp,
  timestampMs,
} from './values';

/**
 * The ways to sell that a new grid can name for its two stops. newGrid wraps the list in oneOf
 * with empty text and then in optional, so there a missing field, an empty one and one of the
 * three values are accepted. closingOptions writes out the same three values for close_sell_model,
 * so a value added here must be added there as well. The stop changes under trigger_price take
 * their sell models as plain text and are not limited by this list. The constant has to stay above
 * newGrid, which reads it as soon as the module loads.
 */
const sellModel = oneOf('TO_USDT', 'TO_QUOTE', 'NOT_SELL');

/** Start condition and stops of a new bot. */
export const newStops = {
  loss_stop: optional(oneOf(stopValue, '')),
  loss_stop_limit_price: optional(oneOf(price, '')),
  loss_stop_high: optional(oneOf(stopValue, '')),
  loss_stop_limit_high_price: optional(oneOf(price, '')),
  loss_stop_type: optional(anyText),
  loss_stop_delay: optional(numeric),
  profit_stop: optional(oneOf(stopValue, '')),
  profit_stop_limit_price: optional(oneOf(price, '')),
  profit_stop_type: optional(anyText),
  profit_stop_delay: optional(numeric),
  condition: optional(oneOf(price, '')),
  condition_direction: optional(oneOf(priceDirection, '')),
  open_price: optional(oneOf(price, '')),
};

/** Fields for creating a spot grid. Investments that don't apply are "0". */
export const newGrid = {
  base: text,
  quote: text,
  type: text,
  top: price,
  bottom: price,
  row: integer,
  grid_type: oneOf('arithmetic', 'geometric'),
  earn_coin: text,
  trend: oneOf('long', 'short', 'no_trend'),
  base_total_investment: baseAmount,
  quote_total_investment: quoteAmount,
  slippage: optional(oneOf(fraction, '')),
  ...newStops,
  open_position_buy_limit: optional(oneOf(price, '')),
  open_position_sell_limit: optional(oneOf(price, '')),
  leverage: optional(1),
  extra_margin: optional(''),
  close_sell_model_profit_stop: optional(oneOf('', sellModel)),
  close_sell_model_loss_stop: optional(oneOf('', sellModel)),
  share_profit_type: optional(anyText),
  per_volume: optional(baseAmount),
  moving_indicator_type: optional('sma'),
  moving_indicator_interval: optional(text),
  moving_indicator_param: optional(numeric),
  moving_trailing_up_param: optional(numeric),
  cate_type: optional(text),
  copy_type: optional(text),
  copy_from: optional(text),
  copy_bot_order_id: optional(text),
  source: optional(text),
  note: optional(anyText),
};

/** Change of a stop. An empty price removes it. */
export const changedStop = {
  type: oneOf('stop-profit', 'stop-loss', 'condition'),
  price: oneOf(stopValue, ''),
  direction: optional(priceDirection),
  stop_type: optional(text),
};

/**
 * Names a market by its exchange and its two coins. None of the three fields is optional. grid and
 * the body of get_aip_limits spread it, and funding_rate uses it as its whole query, so a field
 * added here becomes required in each of these requests. newGrid lists base and quote itself
 * because it has no exchange, and holdings does the same because it has a `market` text instead.
 * Replacing those fields with this constant would add an exchange to requests that are described
 * without one.
 */
export const pair = { exchange: text, base: text, quote: text };

/**
 * Options for closing a bot, kept apart from the id of the bot. Each one is optional, so a request
 * that has only hm_order_id still matches. close_slippage is a fraction, so 0.01 allows 1%, and
 * unlike the slippage of newGrid it has no empty text as an alternative: without a limit, the
 * field is left out. Portfolio bots don't use these options. Their cancel entry requires
 * convert_into_earn_coin and has a close_slippage for each coin of the portfolio, so a change here
 * doesn't reach them.
 */
const closingOptions = {
  convert_into_earn_coin: optional(boolean),
  close_sell_model: optional(oneOf('TO_USDT', 'TO_QUOTE', 'NOT_SELL')),
  close_slippage: optional(fraction),
  close_note: optional(text),
};

/**
 * Body of the general cancel path and of order/cancel. hm_order_id is required in both, although
 * the general path already contains the id. The entries for stop_limit_pro and smart_rebalance
 * must stay above the general one. If `{type}` came first, orders/smart_rebalance/7/cancel/ would
 * match it and be compared with this body, which knows no portfolio, and a cancelled
 * stop_limit_pro order, whose body is empty, would lack its hm_order_id. order/cancel_all doesn't
 * use this body and accepts any fields.
 */
const closing = { hm_order_id: text, ...closingOptions };

/**
 * Precision and limits of a market, which the caller sends along with a calculation. Both
 * precisions are required, while limits only has to be an object, whatever it contains. grid,
 * holdings and the body of get-trade-limit spread the constant, so precision and limits are at the
 * top level there. get_aip_limits nests the same object under market_info instead. The spread adds
 * no field called market: the `market` of holdings is a separate text. Writing `market` instead of
 * `...market` in one of these objects would therefore change the shape of the request.
 */
const market = { precision: { amount: numeric, price: numeric }, limits: anyObject };

/** Fields that can be empty are null instead. */
const grid = {
  hm_order_type: text,
  ...pair,
  base_total_investment: oneOf(baseAmount, null),
  quote_total_investment: oneOf(quoteAmount, null),
  top: price,
  bottom: price,
  row: numeric,
  earn_coin: text,
  trend: text,
  grid_type: text,
  loss_stop: oneOf(decimalText, null),
  profit_stop: oneOf(decimalText, null),
  ...market,
  leverage: oneOf(multiple, null),
  per_volume: oneOf(baseAmount, null),
  open_price: oneOf(price, null),
  condition: oneOf(price, null),
  condition_direction: oneOf(priceDirection, null),
  fee_rate: oneOf(fraction, null),
};

/**
 * The common part of two calculations for a new grid: whether the balance is enough, and which
 * volume per order a share of the balance allows. Both add top, bottom and row_cnt themselves. The
 * two got_ amounts are in different coins, the first in the base coin and the second in the quote
 * coin, so they can't be added without a price. per_volume is in the base coin and optional here,
 * since get_per_vol_by_use_percent has it as the result in its response. Fields written after the
 * spread replace fields of the same name from here.
 */
const holdings = {
  market: text,
  base: text,
  quote: text,
  got_base_amount: baseAmount,
  got_quote_amount: quoteAmount,
  per_volume: optional(baseAmount),
  ...market,
};

/**
 * Moves money into or out of a running bot. The amount is in the coin named by `coin` and isn't
 * wrapped in signed, so only direction tells the way: a withdrawal of 5 has direction `out` and
 * amount 5, not -5. The amounts in transfers, by contrast, can have a sign. The response returns a
 * transfer_id, which is also in the entries of transfers, so the caller can look up there what
 * became of the request. smart_rebalance has its own entry further up, because allocate_out is
 * missing here and amount is required.
 */
const transfer = {
  type: oneOf('profit', 'margin', 'investment', 'invest'),
  direction: oneOf('in', 'out'),
  coin: text,
  amount: coinAmount,
};

// create_time is in milliseconds, as number or text. error is the reason for which an accepted transfer failed later.
export const transfers = {
  results: optional(
    listOf({
      transfer_id: id,
      status: text,
      error: optional(anyText),
      create_time: timestamp,
      amount: signed(coinAmount),
      coin: text,
      type: assumed(optional(text)),
      direction: assumed(optional(oneOf('in', 'out'))),
      ...anyFields,
    }),
  ),
  next_page_token: optional(cursor),
};

/**
 * Settings of a moving grid. All four fields are required here, so a change of a running bot sends
 * the complete set: to alter only the interval, the caller repeats the other three values. In
 * newGrid the same four fields are optional one by one, because a grid can be created without
 * moving. That list is written out separately, so another indicator type besides `sma` has to be
 * added in both places. The response of moving_grid_option spreads this object too and allows
 * further fields next to it.
 */
export const moving = {
  moving_indicator_type: 'sma',
  moving_indicator_interval: text,
  moving_indicator_param: numeric,
  moving_trailing_up_param: numeric,
};

/**
 * Maps each method and path to the proof, query, body and response it needs. The order of entries
 * is part of the rules: orders/gridV3/ also fits orders/{type}/, whose body accepts any fields, so
 * moving the general entry up would silently end the check of newGrid. A new specific path
 * therefore goes above its general one. Where tokens is a list, either proof is accepted. In
 * bodies with alternatives, optional(never) keeps out a field that belongs to another alternative,
 * such as amount in a market purchase. hm_order_id is optional in the responses to creation, so
 * callers must handle its absence.
 */
export const olderBots: Contracts = {
  // Creating and closing bots
  // Market purchases have `quantity`, in the quote coin. All other orders have `amount`, in the base coin.
  'POST TRADE_HOST/orders/stop_limit_pro/': {
    tokens: 'Access signed',
    body: oneOf(
      {
        type: 'market',
        side: 'buy',
        quantity: quoteAmount,
        stop: price,
        amount: optional(never),
        ...anyFields,
      },
      {
        type: 'market',
        side: 'sell',
        amount: baseAmount,
        stop: price,
        quantity: optional(never),
        ...anyFields,
      },
      {
        type: text,
        side: oneOf('buy', 'sell'),
        amount: baseAmount,
        stop: price,
        limit: price,
        quantity: optional(never),
        ...anyFields,
      },
    ),
  },
  // Without a price, amount is the value to spend. This also applies to purchases with a trailing ratio.
  'POST TRADE_HOST/orders/smartTrade/': {
    tokens: 'Access without Bearer',
    body: oneOf(
      {
        smart_type: 'smart_trade_sell_only',
        trigger: price,
        amount: baseAmount,
        trailing_percentage: fraction,
        ...anyFields,
      },
      { buy: 0, amount: quoteAmount, ...anyFields },
      { buy: price, amount: baseAmount, ...anyFields },
    ),
    response: { status: text, hm_order_id: optional(text), ...anyFields },
  },
  // A buy price of "0" sells existing coins.
  'POST TRADE_HOST/orders/trailingStop/': {
    tokens: 'Access without Bearer',
    body: {
      base: text,
      quote: text,
      buy: price,
      trigger: price,
      amount: baseAmount,
      tickerPrice: price,
      trailing_percentage: fraction,
      loss_stop: price,
      ...anyFields,
    },
    response: { status: text, hm_order_id: optional(text), ...anyFields },
  },
  'POST TRADE_HOST/orders/{gridV3|gridV4}/': {
    tokens: 'Access without Bearer',
    body: newGrid,
    response: { status: text, hm_order_id: optional(text), ...anyFields },
  },
  // Stops have the same names as for running bots, other names are assumed. safety_orders is the number of steps.
  'POST TRADE_HOST/orders/martingale/': {
    tokens: 'Access without Bearer',
    body: {
      type: text,
      sub_type: optional(oneOf('normal', 'smart_trade')),
      quote: text,
      base_list: optional(textList),
      coins: listOf({
        base: text,
        ...allAssumed({
          price_scale_type: text,
          price_scale_param: oneOf(numeric, anyObject),
          safety_orders: integer,
        }),
        ...anyFields,
      }),
      max_active_coins: assumed(optional(integer)),
      total_invest: quoteAmount,
      stop_loss_percentage: optional(oneOf(notPositive(fraction), null)),
      unrealized_stop_loss_percentage: optional(oneOf(notPositive(fraction), null)),
      copy_type: optional(text),
      copy_from: optional(text),
      copy_bot_order_id: optional(text),
      source: optional(text),
      note: optional(anyText),
    },
    response: { status: text, hm_order_id: optional(text), ...anyFields },
  },
  'POST TRADE_HOST/orders/smart_rebalance/': {
    tokens: 'Access without Bearer',
    body: {
      quote: text,
      investment: quoteAmount,
      portfolio: listOf({
        base: text,
        percent: fraction,
        slippage: optional(oneOf(fraction, '')),
        condition: optional(oneOf(price, '')),
        ...anyFields,
      }),
      stop_profit_percent: optional(oneOf(fraction, '')),
      stop_loss_percent: optional(oneOf(notPositive(fraction), '')),
      ...anyFields,
    },
    response: { status: text, hm_order_id: optional(text), ...anyFields },
  },
  'POST TRADE_HOST/orders/{fsa|cm_fsa|reverse_fsa}/': {
    tokens: 'Access without Bearer',
    body: { investment: quoteAmount, price_diff_limit: optional(oneOf(signed(fraction), '')), ...anyFields },
    response: { status: text, hm_order_id: optional(text), ...anyFields },
  },
  'POST TRADE_HOST/orders/smart_copy/': {
    tokens: 'Access without Bearer',
    body: {
      amount: quoteAmount,
      profit_stop_ratio: optional(fraction),
      loss_stop_ratio: optional(notPositive(fraction)),
      ...anyFields,
    },
    response: { status: text, hm_order_id: optional(text), ...anyFields },
  },
  // Without start_time, the plan starts at once. staking: the bought coins earn rewards.
  'POST TRADE_HOST/orders/{aip|enhanced_aip}/': {
    tokens: 'Access without Bearer',
    body: { start_time: assumed(optional(timestampMs)), staking: assumed(optional(boolean)), ...anyFields },
    response: { status: text, hm_order_id: optional(text), ...anyFields },
  },
  'POST TRADE_HOST/orders/{type}/': {
    tokens: 'Access without Bearer',
    body: anyFields,
    response: { status: text, hm_order_id: optional(text), ...anyFields },
  },
  // No body: the client id is in the query.
  'POST TRADE_HOST/orders/stop_limit_pro/{id}/cancel/': {
    tokens: 'Access signed',
    query: { client_order_id: optional(clientId) },
    body: {},
  },
  // portfolio has the coins to sell. close_sell_model is ignored.
  'POST TRADE_HOST/orders/smart_rebalance/{id}/cancel/': {
    tokens: 'Access',
    body: {
      hm_order_id: text,
      convert_into_earn_coin: boolean,
      portfolio: optional(listOf({ base: text, close_slippage: optional(fraction) })),
      close_note: optional(text),
    },
  },
  'POST TRADE_HOST/orders/{type}/{id}/cancel/': { tokens: 'Access', body: closing },
  'POST TRADE_HOST/order/cancel': { tokens: 'Access', body: closing },
  'POST TRADE_HOST/order/cancel_all': { tokens: 'Access without Bearer', body: anyFields },
  'POST TRADE_HOST/orders/{type}/check/': unchecked,
  'POST TRADE_HOST/order/{recover|take_profit}': {
    tokens: 'Access without Bearer',
    body: { hm_order_id: text },
  },

  // Deposits and withdrawals of running bots
  'POST TRADE_HOST/orders/smart_rebalance/{id}/transfer/': {
    tokens: ['Access without Bearer', 'Access'],
    // allocate_out returns small remaining balances. Its coin is "_", and it has no amount.
    body: {
      type: oneOf('allocate_out', 'profit', 'margin', 'investment', 'invest'),
      direction: oneOf('in', 'out'),
      coin: text,
      amount: optional(coinAmount),
    },
  },
  'POST TRADE_HOST/orders/{type}/{id}/transfer/': {
    tokens: 'Access',
    body: transfer,
    response: { transfer_id: id, ...anyFields },
  },
  'GET TRADE_HOST/orders/{type}/{id}/{transfer|transfer_history}/': {
    tokens: 'Access',
    query: { type: optional(text), page_token: optional(text) },
    response: transfers,
  },
  'GET TRADE_HOST/orders/{type}/{id}/idle_funds/': { tokens: 'Access', query: {} },
  'POST TRADE_HOST/orders/{type}/{id}/adjust_params/': {
    tokens: 'Access',
    // quote_invest is the amount to add, not the new total. "0" only changes the range.
    body: {
      top: oneOf(price, ''),
      bottom: oneOf(price, ''),
      row: oneOf(decimalText, ''),
      quote_invest: quoteAmount,
      type: text,
    },
  },
  'POST TRADE_HOST/orders/{type}/{id}/profit_auto_reinvest/': { tokens: 'Access', body: anyFields },
  'POST TRADE_HOST/order/{type}/min_overweight': {
    tokens: 'None',
    body: grid,
    response: { min_investment: optional(quoteAmount), ...anyFields },
  },

  // Changes of running bots
  'POST TRADE_HOST/orders/{type}/{id}/{pause|resume}/': { tokens: 'Access', body: {} },
  'POST TRADE_HOST/orders/{type}/{id}/interrupt/': { tokens: 'Access without Bearer', body: {} },
  // For portfolio bots, it is an assumption that this request changes the stops.
  'POST TRADE_HOST/orders/{type}/{id}/trigger_price/': {
    tokens: 'Access',
    body: listOf({
      ...changedStop,
      stop_high_price: optional(price),
      stop_delay: optional(oneOf(decimalText, '')),
      loss_stop_sell_model: optional(text),
      profit_stop_sell_model: optional(text),
    }),
  },
  // An empty body disables the moving grid.
  'POST TRADE_HOST/orders/{type}/{id}/moving_grid_option/': {
    tokens: 'Access',
    body: oneOf(moving, {}),
    response: { ...moving, ...anyFields },
  },
  'POST TRADE_HOST/orders/martingale/{id}/stop_scaling_price/': {
    tokens: 'Access without Bearer',
    // "0" removes a limit.
    body: { base: text, stop_scaling_price: optional(price), stop_scaling_price_bottom: optional(price) },
  },
  'POST TRADE_HOST/orders/martingale/{id}/update_stop_percentage/': {
    tokens: 'Access without Bearer',
    // -0.2 stops at a loss of 20%, 0.1 at a remaining profit of 10%. null removes a limit.
    body: oneOf(
      { stop_profit_percentage: oneOf(fraction, null) },
      { stop_loss_percentage: null, unrealized_stop_loss_percentage: oneOf(signed(fraction), null) },
      { stop_loss_percentage: signed(fraction), unrealized_stop_loss_percentage: null },
    ),
  },
  'POST TRADE_HOST/orders/{type}/{id}/update_portfolio/': {
    tokens: 'Access without Bearer',
    body: {
      portfolio: listOf({ base: text, percent: fraction, isDeleted: optional(boolean) }),
      allocate_out: boolean,
    },
  },
  'POST TRADE_HOST/orders/{type}/{id}/update_rebalance_param/': {
    tokens: 'Access without Bearer',
    // The parameter is a fraction for thresholds (0.01 is 1%), and JSON text for momentum rules.
    body: {
      rebalance_enabled: boolean,
      rebalance_trigger_type: optional(text),
      rebalance_param: optional(text),
    },
  },
  'PATCH TRADE_HOST/orders/cm_fsa/{id}/': { tokens: 'Access', body: { auto_settlement: boolean } },
  // interval is in seconds.
  'POST TRADE_HOST/orders/enhanced_aip/{id}/adjust_param/': {
    tokens: 'Access',
    body: {
      base: text,
      interval: optional(numeric),
      per_volume: optional(quoteAmount),
      price_limit: optional(oneOf(price, '')),
    },
  },
  'POST TRADE_HOST/order/update_grid_fee_rate': {
    tokens: 'Access without Bearer',
    body: { hm_order_id: text, set_to_exchange: boolean, fee_rate: fraction },
  },
  'POST TRADE_HOST/orders/{id}/note/': { tokens: 'Access', body: { note: anyText } },
  'POST TRADE_HOST/orders/{type}/{id}/customize_name/': { tokens: 'Access', body: { customize_name: text } },
  'POST TRADE_HOST/orders/{type}/{id}/rename/': {
    tokens: 'Access without Bearer',
    body: { user_order_name: text },
    response: { user_order_name: text, ...anyFields },
  },

  // Validations before a bot is created
  'POST TRADE_HOST/order/grid_pro/verify_order': {
    tokens: 'None',
    body: grid,
    response: {
      result: looseBoolean,
      reason: optional(anyText),
      min_base_investment: optional(baseAmount),
      min_quote_investment: optional(quoteAmount),
      ...anyFields,
    },
  },
  'POST TRADE_HOST/order/check_grid_balance_enough': {
    tokens: 'None',
    body: {
      ...holdings,
      top: price,
      bottom: price,
      row_cnt: decimalText,
      volume_reset: optional(numeric),
      check_price: optional(price),
      units: optional(numeric),
    },
    response: {
      need_base: baseAmount,
      need_quote: quoteAmount,
      real_need_base: baseAmount,
      real_need_quote: quoteAmount,
      ...anyFields,
    },
  },
  'POST TRADE_HOST/order/get_per_vol_by_use_percent': {
    tokens: 'None',
    body: {
      ...holdings,
      top: price,
      bottom: price,
      row_cnt: decimalText,
      balance_percent: asNumber(fraction),
    },
    response: { per_volume: baseAmount, ...anyFields },
  },
  'POST TRADE_HOST/order/check_strategy_ig_balance_enough_v2': { tokens: 'None', body: anyFields },
  'POST TRADE_HOST/order/get-trade-limit': {
    tokens: 'None',
    body: { min_price: price, max_price: price, ...market },
    response: {
      amount: { min: oneOf(numeric, null), max: oneOf(numeric, null) },
      cost: { min: oneOf(numeric, null), max: oneOf(numeric, null) },
      ...anyFields,
    },
  },
  'POST TRADE_HOST/order/get_aip_limits': { tokens: 'None', body: { ...pair, market_info: market } },
  'GET TRADE_HOST/orders/{type}/max_per_volume/': {
    tokens: 'Access',
    query: {
      top: price,
      bottom: price,
      row: integer,
      base_amount: optional(baseAmount),
      quote_amount: optional(quoteAmount),
      ...anyFields,
    },
    response: { per_volume: baseAmount, ...anyFields },
  },
  // use is always "grid".
  'POST TRADE_HOST/order/{ask_trade_permission|query_trade_permission}': {
    tokens: 'Access without Bearer',
    body: { use: 'grid' },
  },
  'POST TRADE_HOST/order/query_grid_fee_rate': {
    tokens: 'Access without Bearer',
    body: { exchange: text },
    response: { fee_rate: fraction, ...anyFields },
  },
  'GET TRADE_HOST/order/funding_rate': { tokens: 'Access without Bearer', query: pair },
  'GET TRADE_HOST/orders/{funding_fee_rates|coin_margined_funding_fee_rates}/': {
    tokens: 'None',
    query: {},
    response: listOf(anyFields),
  },
};
