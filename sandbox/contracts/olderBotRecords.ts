// Requests and responses of the real services for lists, suggestions and records of older bots.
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
import { pair } from './olderBots';
import {
  anyText,
  boolean,
  cursor,
  id,
  integer,
  looseBoolean,
  numeric,
  text,
  textList,
  timestamp,
  timestampMs,
  timestampSeconds,
} from './values';

/**
 * Fields shared by a bot in a list and a bot fetched alone. It is spread into botPage, the list of
 * order/basic_infos and the response of orders/{type}/{id}/, so a field made required here is
 * required in all three. Each of them adds anyFields after the spread, because the names here are
 * only the common part, and what differs between types sits unchecked in hm_order_data. close_time
 * may be absent, a timestamp or 0, so a reader has to tell 0 from a real time before doing date
 * arithmetic. buyingPlan does not build on this: it requires no user_id, base, quote or status.
 */
const bot = {
  hm_order_id: text,
  hm_order_type: text,
  hm_order_data: anyFields,
  user_id: id,
  base: anyText,
  quote: text,
  exchange: optional(anyText),
  status: text,
  create_time: timestampMs,
  close_time: optional(oneOf(timestamp, 0)),
};

/** Savings plans and TWAP orders. The time of their last trade is in seconds, unlike the times of their orders. */
export const buyingPlan = {
  hm_order_type: oneOf('aip', 'twap'),
  hm_order_id: text,
  hm_order_data: anyFields,
  create_time: timestampMs,
  lastTradeTimestamp: optional(timestampSeconds),
  last_trade_timestamp: optional(timestampSeconds),
  ...anyFields,
};

/**
 * One page of bots, the same object for orders/, orders/v2/, orders/stop_limit_pro/ and
 * orders/{type}/, so a change here reaches all four. The requests carry the position as page_token
 * and the answer gives the next one as next_page_token, which may be absent. anyFields opens up
 * the rows only; the page around them names just these two fields. order/basic_infos returns the
 * same rows but as a bare list, paged by the integers pgno and pgnm, so it can't use this shape.
 */
const botPage = { results: listOf({ ...bot, ...anyFields }), next_page_token: optional(cursor) };

/**
 * Common part of a suggested pair, spread into the rows of ai/most_volume, the batch and
 * follow_square paths, and ai/get_strategy. What differs is added there: volatility in the first
 * two, volume_to in the last. The batch rows also carry their own exchange, since one request can
 * name several markets and a row would otherwise not show which one it belongs to. annualized is
 * wrapped in signed because a yearly return can be below zero. All four fields are required, so a
 * suggestion without picked or annualized doesn't fit.
 */
const proposal = { base: text, quote: text, picked: boolean, annualized: signed(ratio) };

/**
 * Core of an order placed on the exchange, spread into the rows of both exchange_orders paths and
 * of the open and closed lists. Units differ by field: amount and filled count the base coin, cost
 * the quote coin. For a BTC/USDT order, amount and filled are in BTC and cost is in USDT. filled
 * and cost may be absent, but price and amount may not. side takes lower case only, unlike the
 * details of rebalance_records, which also take BUY and SELL. The time of the last trade is left
 * out because open orders name it last_trade_timestamp and may omit it, while the other three
 * spread lastTrade.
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
  filled: optional(baseAmount),
  cost: optional(quoteAmount),
};

// In milliseconds; null before the first trade.
const lastTrade = { lastTradeTimestamp: oneOf(timestampMs, null) };

/**
 * Filters for orders/ and orders/{type}/. Every field is optional, so a request with no filter at
 * all fits, as does a first page without page_token. status is free text here. orders/v2/ and
 * orders/stop_limit_pro/ write out their own queries instead of spreading this one: the first
 * limits status to running or finished and adds hm_order_types, the second adds key_id. A filter
 * added here therefore doesn't reach those two and has to be entered there as well if they take
 * it.
 */
const botListQuery = {
  exchange: optional(text),
  status: optional(text),
  page_token: optional(text),
  base: optional(text),
  quote: optional(text),
  copy_type: optional(text),
};

/**
 * Keys hold method, host and path, and their order matters: a specific path must stand above a
 * general one that also fits it. orders/twap/7/ meets {aip|twap} first and is held to buyingPlan;
 * below {type} it would need bot's user_id and status. Likewise orders/v2/ must precede
 * orders/{type}/, orders/7/exchange_orders/ must precede orders/{type}/{id}/, and gridLoan incomes
 * must precede the general incomes, whose rows may take three shapes. Slashes count too:
 * order/{id}/exchange_orders returns a bare list paged by pgno, orders/{id}/exchange_orders/ an
 * object with page tokens. Entries without a response describe the request only.
 */
export const olderBotRecords: Contracts = {
  // Suggestions
  'POST TRADE_HOST/ai/{aip_back_test|unlimited_strategy}': { tokens: 'None', body: pair },
  'POST TRADE_HOST/ai/most_volume': {
    tokens: 'None',
    body: { exchange: text },
    response: listOf({ ...proposal, volatility: optional(fraction), ...anyFields }),
  },
  // exchange can contain several markets, separated by commas.
  'POST TRADE_HOST/ai/{batch_most_volume|stable_follow_square|mainstream_follow_square}': {
    tokens: 'None',
    body: { exchange: text },
    response: listOf({ exchange: text, ...proposal, volatility: optional(fraction), ...anyFields }),
  },
  'POST TRADE_HOST/ai/get_pairs': { tokens: 'None', body: { exchange: text } },
  'POST TRADE_HOST/ai/get_strategy': {
    tokens: 'None',
    body: { exchange: text },
    response: listOf({ ...proposal, volume_to: optional(quoteAmount), ...anyFields }),
  },
  // pair is in lower case: btc_usdt
  'GET TRADE_HOST/order/grid_pro/bearish_ratio': { tokens: 'None', query: { pair: text } },
  'GET TRADE_HOST/indicator/hv/rank/': {
    tokens: 'None',
    query: { exchange: optional(text), ...anyFields },
    response: {
      list: optional(listOf({ rank: numeric, base: text, quote: text, value: numeric, ...anyFields })),
      ...anyFields,
    },
  },
  'GET TRADE_HOST/order/statistic/bots': { tokens: 'None', query: {} },
  // At most one of exchange, base and quote.
  'GET TRADE_HOST/pool/bots': {
    tokens: 'None',
    query: { hm_order_type: anyText, exchange: optional(text), base: optional(text), quote: optional(text) },
  },
  'GET TRADE_HOST/pool/my_bots': {
    tokens: 'Access without Bearer',
    query: { hm_order_type: text, exchange: optional(text), base: optional(text), quote: optional(text) },
  },
  'POST TRADE_HOST/pool/copy_bot': { tokens: 'Access without Bearer', body: { bot_id: id } },

  // Lists and counts
  'GET TRADE_HOST/order/basic_infos': {
    tokens: 'Access without Bearer',
    query: {
      exchange: optional(text),
      pgno: integer,
      pgnm: integer,
      status: oneOf('running', 'finished'),
      base: optional(text),
      quote: optional(text),
      hm_order_type: optional(text),
      key_id: optional(text),
    },
    response: listOf({ ...bot, ...anyFields }),
  },
  'GET TRADE_HOST/order/order_count': {
    tokens: 'Access without Bearer',
    query: {
      exchange: text,
      status: text,
      base: optional(text),
      quote: optional(text),
      hm_order_type: optional(text),
      key_id: optional(text),
    },
    response: { total: integer, ...anyFields },
  },
  'GET TRADE_HOST/order/grid_profits': {
    tokens: 'Access without Bearer',
    query: { type: text },
    response: {
      total_profit: signed(quoteAmount),
      total_currencies: assumed(listOf(anyFields)),
      profit_data: assumed(listOf(anyFields)),
      ...anyFields,
    },
  },
  'GET TRADE_HOST/orders/statistical/quantity/': {
    tokens: 'Access without Bearer',
    query: {},
    response: listOf({ hm_order_type: text, num: integer, ...anyFields }),
  },
  'GET TRADE_HOST/orders/': {
    tokens: 'Access without Bearer',
    query: botListQuery,
    response: botPage,
  },
  'GET TRADE_HOST/orders/v2/': {
    tokens: ['Access', 'Access without Bearer'],
    query: {
      hm_order_types: optional(text),
      exchange: optional(text),
      status: optional(oneOf('running', 'finished')),
      page_token: optional(text),
      base: optional(text),
      quote: optional(text),
      copy_type: optional(text),
    },
    response: botPage,
  },
  'GET TRADE_HOST/orders/stop_limit_pro/': {
    tokens: 'Access without Bearer',
    query: {
      key_id: optional(text),
      exchange: optional(text),
      status: optional(text),
      page_token: optional(text),
      base: optional(text),
      quote: optional(text),
      copy_type: optional(text),
    },
    response: botPage,
  },
  'GET TRADE_HOST/orders/{type}/': {
    tokens: 'Access without Bearer',
    query: botListQuery,
    response: botPage,
  },
  // share_code is the referral code of the user who shares the bot, user_id their id. The leader's share of a copy's profit is
  // share_ratio in hm_order_data, as a fraction.
  'GET TRADE_HOST/orders/order_share/{id}': {
    tokens: 'None',
    query: {},
    response: {
      hm_order_id: text,
      hm_order: anyFields,
      share_code: optional(anyText),
      user_id: optional(id),
      nickname: assumed(optional(anyText)),
      ...anyFields,
    },
  },
  'GET TRADE_HOST/assets/today_init': {
    tokens: 'Access without Bearer',
    query: {},
    response: {
      spot_init_assets: usdt,
      fund_init_assets: usdt,
      future_init_assets: usdt,
      deposit: usdt,
      withdraw: usdt,
      ...anyFields,
    },
  },

  // Orders and records of one bot
  'GET TRADE_HOST/order/{id}/exchange_orders': {
    tokens: 'Access without Bearer',
    query: { pgno: integer, pgnm: integer },
    response: listOf({
      ...exchangeOrder,
      ...lastTrade,
      fee: optional(signed(coinAmount)),
      fee_coin: optional(anyText),
      fee_income_cost: optional(signed(coinAmount)),
      fee_income_coin: optional(anyText),
      ...anyFields,
    }),
  },
  'GET TRADE_HOST/orders/{id}/exchange_orders/': {
    tokens: 'Access without Bearer',
    query: { page_token: optional(text) },
    response: {
      results: optional(
        listOf({
          ...exchangeOrder,
          ...lastTrade,
          fee: optional(signed(coinAmount)),
          fee_coin: optional(anyText),
          fee_income_cost: optional(signed(coinAmount)),
          fee_income_coin: optional(anyText),
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      previous_page_token: optional(cursor),
    },
  },
  'GET TRADE_HOST/orders/{type}/{id}/open_exchange_orders/': {
    tokens: 'Access',
    query: {},
    response: listOf({
      ...exchangeOrder,
      last_trade_timestamp: optional(timestamp),
      tag: optional(anyText),
      ...anyFields,
    }),
  },
  'GET TRADE_HOST/orders/{type}/{id}/paired_exchange_orders/': {
    tokens: 'Access',
    query: { page_token: optional(text), limit: optional(integer), only_paired: optional(boolean) },
  },
  'GET TRADE_HOST/orders/{type}/{id}/closed_exchange_orders/': {
    tokens: 'Access',
    query: { tag: text },
    response: {
      results: listOf({
        ...exchangeOrder,
        exchange: optional(anyText),
        ...lastTrade,
        average: optional(price),
        fee: optional(signed(coinAmount)),
        fee_coin: optional(anyText),
        fee_in_quote: optional(signed(quoteAmount)),
        fee_refund_in_quote: optional(signed(quoteAmount)),
        tag: assumed(optional(anyText)),
        trend: assumed(optional(anyText)),
      }),
      ...anyFields,
    },
  },
  'GET TRADE_HOST/orders/smart_copy/{id}/rounds/': {
    tokens: 'Access without Bearer',
    query: { page_token: optional(text) },
    response: {
      results: listOf({
        round: id,
        base: text,
        quote: text,
        start_time: timestampMs,
        finish_time: optional(timestamp),
        status: text,
        profit: signed(quoteAmount),
        nominal_leverage: multiple,
        alert_orders: listOf({
          hm_order_id: text,
          base: text,
          symbol: text,
          create_time: timestamp,
          side: oneOf('buy', 'sell'),
          alert_price: price,
          amount: baseAmount,
          traded_amount: optional(baseAmount),
          traded_cost: optional(quoteAmount),
          average_price: optional(price),
          fee: optional(signed(coinAmount)),
          fee_coin: optional(anyText),
          fee_in_quote: optional(signed(quoteAmount)),
          trigger_source: optional(
            oneOf(
              'SIGNAL',
              'PROFIT_STOP',
              'LOSS_STOP',
              'PARTIAL_PROFIT_STOP',
              'MANUAL',
              'NORMAL',
              'LIQUIDATION',
              'TAKEOVER',
              'INNERMERGE',
              'CROSSMERGE',
            ),
          ),
          ...anyFields,
        }),
        ...anyFields,
      }),
      next_page_token: optional(cursor),
    },
  },
  // base filters the rounds by coin. The path and most names are assumed.
  'GET TRADE_HOST/orders/martingale/{id}/rounds/': {
    isPathAssumed: true,
    query: { page_token: optional(text), base: optional(text) },
    response: {
      results: listOf({ round: id, base: text, status: text, ...anyFields }),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET TRADE_HOST/orders/{type}/{id}/rebalance_records/': {
    tokens: 'Access without Bearer',
    query: { page_token: optional(text), status: optional(text) },
    response: {
      results: listOf({
        rebalance_record_id: id,
        create_time: timestamp,
        status: text,
        type: text,
        adjust_investment_amount: optional(signed(quoteAmount)),
        adjust_investment_nominal_amount: optional(signed(quoteAmount)),
        detail: optional(
          listOf({
            rebalance_record_id: id,
            base: text,
            side: oneOf('BUY', 'SELL', 'buy', 'sell'),
            amount: optional(signed(baseAmount)),
            average: optional(price),
            ...anyFields,
          }),
        ),
        ...anyFields,
      }),
      next_page_token: optional(cursor),
    },
  },
  'GET TRADE_HOST/orders/smart_rebalance/{id}/snapshots/': {
    tokens: 'Access without Bearer',
    query: {},
    response: listOf({
      snapshot_id: id,
      create_time: timestamp,
      quote: text,
      current_quote_amount: quoteAmount,
      portfolio: listOf({
        snapshot_id: id,
        base: text,
        percent: fraction,
        price: price,
        current_base_amount: baseAmount,
        is_deleted: looseBoolean,
        ...anyFields,
      }),
      ...anyFields,
    }),
  },
  // Interest of the loan. The sign has no meaning.
  'GET TRADE_HOST/orders/gridLoan/{id}/incomes/': {
    isPathAssumed: true,
    tokens: 'Access without Bearer',
    query: { income_type__in: optional(anyText), page_token: optional(text) },
    response: {
      results: listOf({ timestamp: timestampMs, interest: signed(coinAmount), coin: text, ...anyFields }),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  // trend filters by one direction of a hedge grid. The name of this parameter is assumed.
  'GET TRADE_HOST/orders/{type}/{id}/incomes/': {
    tokens: 'Access without Bearer',
    query: { income_type__in: optional(anyText), page_token: optional(text), trend: optional(text) },
    response: {
      results: listOf(
        oneOf(
          { timestamp: timestamp, amount: signed(coinAmount), coin: text, ...anyFields },
          { timestamp: timestamp, interest: signed(coinAmount), coin: text, ...anyFields },
          {
            ...allAssumed({
              create_time: timestamp,
              amount: signed(coinAmount),
              coin: text,
              apr: optional(signed(ratio)),
              op_type: optional(text),
            }),
            ...anyFields,
          },
        ),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET TRADE_HOST/orders/{type}/{id}/reinvest_list/': {
    tokens: 'Access',
    query: { page_token: optional(text), ...anyFields },
    response: {
      results: listOf({
        create_time: assumed(timestampMs),
        invest_amount: assumed(signed(coinAmount)),
        ...anyFields,
      }),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  // interval is in seconds. A price_limit of 0 means that the limit was removed. The parameters for pages are assumed.
  'GET TRADE_HOST/orders/enhanced_aip/{id}/adjust_record_list/': {
    tokens: 'Access',
    query: { limit: optional(integer), page_token: optional(text) },
    response: {
      results: listOf({
        interval: optional(anyText),
        per_volume: optional(quoteAmount),
        price_limit: optional(price),
        create_time: timestampMs,
        ...anyFields,
      }),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  // A plain list, or an object with results if the request has a limit.
  'GET TRADE_HOST/orders/{type}/{id}/adjust_record_list/': {
    tokens: 'Access',
    query: { limit: optional(integer), page_token: optional(text) },
  },
  'GET TRADE_HOST/orders/{type}/{id}/history_chart/': {
    tokens: ['Access', 'Access without Bearer'],
    query: {},
    response: listOf({ timestamp: timestampMs, ...anyFields }),
  },
  'GET TRADE_HOST/orders/{aip|twap}/{id}/': { tokens: 'Access', query: {}, response: buyingPlan },
  'GET TRADE_HOST/orders/{type}/{id}/': {
    tokens: 'Access',
    query: {},
    response: {
      ...bot,
      exchange_open_orders_count: optional(numeric),
      placed_exchange_order_count: optional(numeric),
      ...anyFields,
    },
  },
  'POST TRADE_HOST/feedback/resources/': unchecked,
  'POST TRADE_HOST/feedback/': {
    tokens: 'Access without Bearer',
    body: { resources: textList, description: text, hm_order_id: text, contact_type: text, contact: text },
  },

  // tk is the access token. Each message is one bot, or its changed fields.
  'SOCKET TRADE_ORDERS/orders': {
    tokens: 'None',
    query: { tk: text, exchange: optional(text) },
    serverMessages: { hm_order_id: text, hm_order_type: text, ...anyFields },
  },
};
