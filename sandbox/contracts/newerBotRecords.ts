// Requests and responses of the real services for lists, suggestions and records of newer bots.
// No real server has confirmed yet what is "assumed".
// The first matching path applies: `{type}` stands for all types without an entry of their own.

import {
  baseAmount,
  coinAmount,
  fraction,
  multiple,
  price,
  quoteAmount,
  ratio,
  signed,
  usdt,
} from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import { buyingPlan } from './olderBotRecords';
import {
  anyText,
  boolean,
  cursor,
  id,
  integer,
  numeric,
  text,
  textList,
  timestamp,
  timestampMs,
} from './values';

/**
 * Shape shared by the bot lists, the order group and the single bots. It leaves out hm_order_id on
 * purpose of its users: lists put an optional one in front of the spread, single bots a required
 * one. As a later spread overwrites earlier keys, an hm_order_id added here would replace both
 * variants and remove that difference. The content of hm_order_data depends on hm_order_type and
 * is not described here, so code that reads a field from it gets no assurance from this contract.
 * create_time is in milliseconds, whereas the exchange orders below use the separate timestamp
 * type for their creation.
 */
const bot = {
  hm_order_type: text,
  hm_order_data: anyFields,
  base: optional(anyText),
  quote: optional(anyText),
  exchange: optional(anyText),
  status: text,
  create_time: timestampMs,
  ...anyFields,
};

/** A one-click position, which is listed as a bot. transfer_out is missing if no margin was removed. */
export const oneClickPosition = {
  hm_order_type: 'futures_lite',
  hm_order_id: text,
  status: text,
  hm_order_data: { transfer_out: optional(coinAmount), ...anyFields },
  ...anyFields,
};

/**
 * One page of bots, for the list of all bots and for the list of an order group. Both requests
 * take a page_token, the counterpart of next_page_token here. results and next_page_token can be
 * missing, so a reader has to cope with a page that has neither. Entries come in three shapes. A
 * one-click position has the literal hm_order_type "futures_lite" and needs hm_order_id, but no
 * create_time. The last shape takes any text as hm_order_type and needs create_time, but no
 * hm_order_id. Code that handles all entries alike can therefore rely on neither of these two
 * fields.
 */
const bots = {
  results: optional(listOf(oneOf(buyingPlan, oneClickPosition, { hm_order_id: optional(text), ...bot }))),
  next_page_token: optional(cursor),
  ...anyFields,
};

// The placed orders include the open ones.
const orderCounts = { exchange_open_orders_count: numeric, placed_exchange_order_count: numeric };

/**
 * Fields that open and closed exchange orders have in common. Both responses spread this first and
 * then add their own fields and anyFields, which is why anyFields is not included here. Fields
 * that differ must stay out: filled and cost are optional for open orders but required for closed
 * ones. The time of the last trade even has two names, last_trade_timestamp for open orders, which
 * can be missing, and lastTradeTimestamp for closed ones, which is in milliseconds or null. price
 * and amount describe the order itself, while a closed order gives its executed part in filled,
 * cost and average.
 */
const exchangeOrder = {
  exchange_order_id: text,
  type: text,
  base: text,
  quote: text,
  symbol: text,
  timestamp: timestamp,
  status: text,
  side: oneOf('buy', 'sell'),
  price: price,
  amount: baseAmount,
};

/**
 * The order of entries matters, and objects keep string keys like these in the order they are
 * written. For example, enhanced_aip/7/daily_profit/ fits both its own entry and the one with
 * {type}. Its own comes first, so records need staking_profit; with the two swapped, they would
 * need profit instead. In the same way, adjust_record_list goes from future_hedge_grid over two
 * named types to {type}. A new entry for a specific type therefore belongs above the general one
 * with the same ending. A list of tokens names the alternatives for one path, and isPathAssumed
 * marks paths that are themselves unconfirmed.
 */
export const newerBotRecords: Contracts = {
  // Types are separated by commas. Lists and counts only include dual investment bots with include_dual_auto.
  'GET tradingBotApiHost/orders/': {
    tokens: ['Access', 'AccessAndSpot', 'AccessAndSpot signed'],
    query: {
      status: optional(oneOf('running', 'finished')),
      hm_order_types: optional(text),
      exchange: optional(text),
      base: optional(text),
      quote: optional(text),
      page_token: optional(text),
      copy_type: optional(text),
      group_id: optional(text),
      include_dual_auto: optional(true),
      separate_grid_coin_margined: optional(true),
      order_group_sub_types: optional(text),
      exclude_order_types: optional(text),
    },
    response: bots,
  },
  // Returns a list of {hm_order_type, num}. Signed requests may return an object with the number quantity instead.
  'GET tradingBotApiHost/orders/statistical/quantity/': {
    tokens: ['Access', 'AccessAndSpot signed'],
    query: {
      hm_order_types: optional(text),
      order_group_sub_types: optional(text),
      include_dual_auto: optional(true),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/orders/statistical/users/': unchecked,
  'GET tradingBotApiHost/order_group/{id}/orders/': {
    tokens: 'Access',
    query: { status: text, page_token: optional(text) },
    response: bots,
  },
  'GET tradingBotApiHost/order_group/{id}/': { tokens: 'Access', query: {}, response: bot },

  // pair_symbols is repeated for each pair, such as BTC|USDT.
  'GET tradingBotApiHost/ai_strategy/': {
    tokens: 'None',
    query: { pair_symbols: oneOf(text, textList) },
    response: {
      ai_strategy_data_list: optional(
        listOf({
          base: text,
          quote: text,
          grid_ai_strategy: optional(anyFields),
          future_grid_ai_strategies: optional(
            listOf({
              options: optional(listOf({ annualized: optional(signed(ratio)), ...anyFields })),
              ...anyFields,
            }),
          ),
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/grid_v5/ai_strategy/': {
    tokens: 'None',
    query: { exchange: text, base: text, quote: text },
    response: {
      annualized: signed(ratio),
      high: price,
      low: price,
      grid_count: numeric,
      strategy_id: id,
      max_draw_down: fraction,
      options: optional(listOf(anyFields)),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/grid_v5/max_per_volume/': {
    tokens: 'Access',
    query: {
      top: price,
      bottom: price,
      row: numeric,
      base_amount: optional(baseAmount),
      quote_amount: optional(quoteAmount),
      ...anyFields,
    },
    response: { per_volume: baseAmount, ...anyFields },
  },
  'GET tradingBotApiHost/{future_grid_v4|futures_martingale|martingale}/ai_strategy/': unchecked,
  'GET tradingBotApiHost/future_grid_v4/recommend/ai_strategy/': {
    isPathAssumed: true,
    tokens: 'None',
    query: { quote_investment: usdt, limit: optional(integer) },
    response: listOf({
      base: text,
      quote: text,
      trend: text,
      strategy_id: optional(text),
      leverage: multiple,
      low: price,
      high: price,
      grid_count: numeric,
      annualized: optional(signed(fraction)),
      ...anyFields,
    }),
  },
  'GET tradingBotApiHost/future_grid_v4/activity/': unchecked,
  // Amount that can still be invested in the arbitrage of a coin.
  'GET tradingBotApiHost/fsa/remain_invest/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { base: text, quote: text },
    response: { remain_invest: optional(quoteAmount), ...anyFields },
  },
  // Plan that protects arbitrage bots. The server explains it.
  'GET tradingBotApiHost/fsa/risk_plan/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      joined: boolean,
      description: anyText,
      list: optional(listOf({ title: text, description: anyText, url: optional(text) })),
      ...anyFields,
    },
  },
  'POST tradingBotApiHost/fsa/risk_plan/join/': { isPathAssumed: true, tokens: 'Access', body: {} },
  // Returns an object with leverage_ratios by pair (BTC_USDT).
  'GET tradingBotApiHost/leverage_grid/pair_config': { tokens: 'None', query: { exchange: text } },
  'GET tradingBotApiHost/future_grid_v4/moving_indicator_params/': {
    tokens: 'Access',
    query: { base: text, quote: text, leverage: multiple, trend: text },
    response: {
      moving_indicator_type: text,
      moving_indicator_interval: text,
      moving_indicator_param: numeric,
      moving_trailing_up_param: numeric,
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/{type}/recommend/moon_strategy/': {
    tokens: 'None',
    query: { quote: text, base: text, leverage: optional(multiple), trend: optional(text) },
    response: {
      share_ratio: fraction,
      ...allAssumed({ low: price, high: price, grid_count: numeric }),
      ...anyFields,
    },
  },

  'GET tradingBotApiHost/future_grid_v4/{id}/invitations/': {
    tokens: 'Access',
    query: { limit: integer, page_token: optional(text) },
    // amount is the investment of the invited user. total and total_amount include all pages.
    response: {
      results: optional(
        listOf({
          ...allAssumed({
            nickname: optional(anyText),
            head_path: optional(anyText),
            amount: optional(usdt),
            create_time: optional(timestampMs),
          }),
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      total: assumed(optional(integer)),
      total_amount: assumed(optional(usdt)),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/smart_copy/{id}/period_shared_profit_records/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { page_token: optional(cursor), limit: optional(integer) },
    response: {
      results: optional(
        listOf({ create_time: assumed(timestampMs), amount: assumed(coinAmount), ...anyFields }),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  // Despite the path, this only says whether users need an invitation to copy the bot.
  'GET tradingBotApiHost/{type}/{id}/invest_only_check/': {
    tokens: 'Access',
    query: {},
    response: { invite_only: assumed(boolean), ...anyFields },
  },
  'GET tradingBotApiHost/{type}/{id}/open_exchange_orders/': {
    tokens: 'Access',
    query: { trend: optional(text) },
    response: listOf({
      ...exchangeOrder,
      filled: optional(baseAmount),
      cost: optional(quoteAmount),
      last_trade_timestamp: optional(timestamp),
      tag: optional(anyText),
      ...anyFields,
    }),
  },
  'GET tradingBotApiHost/{type}/{id}/paired_exchange_orders/': {
    tokens: 'Access',
    query: {
      page_token: optional(text),
      limit: optional(integer),
      only_paired: optional(boolean),
      trend: optional(text),
    },
  },
  'GET tradingBotApiHost/{type}/{id}/closed_exchange_orders/': {
    tokens: 'Access',
    query: { tag: text },
    response: {
      results: listOf({
        ...exchangeOrder,
        lastTradeTimestamp: oneOf(timestampMs, null),
        exchange: anyText,
        filled: baseAmount,
        cost: quoteAmount,
        average: price,
        fee: signed(coinAmount),
        fee_coin: anyText,
        fee_in_quote: signed(quoteAmount),
        fee_refund_in_quote: optional(signed(quoteAmount)),
        ...anyFields,
      }),
      ...anyFields,
    },
  },
  // Returns a list of points, or an object with them as results. Timestamps are in milliseconds.
  'GET tradingBotApiHost/{type}/{id}/history_chart/': {
    tokens: 'Access',
    query: { period: optional(anyText) },
  },
  'GET tradingBotApiHost/{type}/{id}/overview/': { tokens: 'Access', query: { period: anyText } },
  'GET tradingBotApiHost/future_hedge_grid/{id}/adjust_record_list/': {
    tokens: 'Access',
    query: { limit: optional(integer), page_token: optional(text) },
  },
  // Investment and margin are what the change has added. Negative for reductions, and for reinvested losses.
  'GET tradingBotApiHost/{future_grid_v4|futures_martingale}/{id}/adjust_record_list/': {
    tokens: 'Access',
    query: { limit: optional(integer), page_token: optional(text) },
    response: {
      results: optional(
        listOf({
          type: text,
          status: text,
          create_time: timestampMs,
          quote_investment: signed(quoteAmount),
          extra_margin: optional(signed(quoteAmount)),
          base_amount: signed(baseAmount),
          avg_price: signed(price),
          ...allAssumed({
            top: optional(price),
            bottom: optional(price),
            row: optional(numeric),
            reason: optional(anyText),
          }),
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/{type}/{id}/adjust_record_list/': {
    tokens: 'Access',
    query: { page_token: optional(text) },
    response: {
      results: optional(
        listOf({
          type: text,
          quote_amount: signed(quoteAmount),
          base_amount: signed(baseAmount),
          invest_amount: signed(coinAmount),
          invest_coin: text,
          amount: optional(signed(coinAmount)),
          error: optional(anyText),
          create_time: assumed(timestampMs),
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/grid_v5/{id}/reinvest_list/': {
    tokens: 'Access',
    query: { page_token: optional(text) },
    response: {
      results: optional(
        listOf({
          create_time: assumed(timestampMs),
          invest_amount: assumed(signed(coinAmount)),
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  // Returns records with create_time in milliseconds and amount.
  'GET tradingBotApiHost/{type}/{id}/share_settled_profits/': { tokens: 'Access', query: anyFields },
  'GET tradingBotApiHost/{type}/{id}/{followers|operation_list}/': { tokens: 'Access', query: anyFields },
  'GET tradingBotApiHost/gridV4/{id}/backtesting/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: { backtesting: optional(signed(fraction)), ...anyFields },
  },
  'GET tradingBotApiHost/enhanced_aip/{id}/daily_profit/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { limit: optional(integer), page_token: optional(text) },
    response: {
      records: optional(
        listOf({
          staking_profit: signed(coinAmount),
          timestamp: timestampMs,
          coin: text,
          count: assumed(optional(integer)),
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  // api is the annual rate; the server spells it like this.
  'GET tradingBotApiHost/{type}/{id}/daily_profit/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { limit: optional(integer), page_token: optional(text) },
    response: {
      records: optional(
        listOf({
          timestamp: timestampMs,
          profit: signed(coinAmount),
          coin: text,
          api: optional(signed(ratio)),
          count: assumed(optional(integer)),
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/{gridV4|grid_v5}/{id}/daily_profit_detail/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {
      day_ts: timestampMs,
      coin: optional(text),
      limit: optional(integer),
      page_token: optional(text),
    },
    response: {
      profit: signed(coinAmount),
      api: signed(ratio),
      count: numeric,
      timestamp: timestamp,
      coin: text,
      records: optional(listOf(anyFields)),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/enhanced_aip/{id}/daily_profit_detail/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { day_ts: timestampMs, coin: optional(text) },
    response: {
      records: optional(
        listOf({ staking_profit: signed(coinAmount), timestamp: timestampMs, coin: text, ...anyFields }),
      ),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/{type}/{id}/daily_profit_detail/': unchecked,
  'GET tradingBotApiHost/{type}/{id}/signal_history/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { base: optional(text), limit: optional(integer), page_token: optional(text) },
    response: {
      symbols: optional(listOf({ base: text, ...anyFields })),
      signals: optional(
        listOf({
          ...allAssumed({ base: text, signal: text, price: price, create_time: timestampMs }),
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/{type}/{id}/{rounds|incomes}/': unchecked,
  'GET tradingBotApiHost/copy_bot/{id}/transfer/': unchecked,

  'POST tradingBotApiHost/futures_lite/{id}/{action}/': unchecked,
  'GET tradingBotApiHost/futures_lite/{path}': unchecked,
  'GET tradingBotApiHost/futures_lite/{id}/{list}/': unchecked,

  'GET tradingBotApiHost/futures_smart_trade/{id}/': {
    tokens: 'FullToken',
    query: {},
    response: { hm_order_id: text, ...bot },
  },
  'GET tradingBotApiHost/{copy_bot|future_hedge_grid}/{id}/': {
    tokens: 'Access',
    query: {},
    response: { hm_order_id: text, ...bot },
  },
  'GET tradingBotApiHost/{grid_v5|future_grid_v4|futures_martingale}/{id}/': {
    tokens: 'Access',
    query: {},
    response: { hm_order_id: text, ...orderCounts, ...bot },
  },
};
