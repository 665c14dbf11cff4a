// Requests and responses of the real services for published bots.
// No real server has confirmed yet what is "assumed".

import {
  baseAmount,
  coinAmount,
  fraction,
  multiple,
  notPositive,
  price,
  quoteAmount,
  ratio,
  signed,
  usdt,
} from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import {
  anyObject,
  anyText,
  boolean,
  clientId,
  cursor,
  id,
  integer,
  looseBoolean,
  number,
  numeric,
  opaque,
  text,
  textList,
  timestamp,
  timestampMs,
} from './values';

const bot = { hm_order_id: text, hm_order_type: text };
// kol_nickname is only reliable for copy bots, parameter_hidden only for hedge grids.
const botRecord = {
  ...bot,
  hm_order_data: {
    kol_nickname: assumed(optional(anyText)),
    parameter_hidden: assumed(optional(boolean)),
    ...anyFields,
  },
  base: optional(anyText),
  quote: optional(anyText),
  exchange: optional(anyText),
  status: text,
  create_time: timestampMs,
  bot_name: optional(anyText),
  ...anyFields,
};
// webshare is a copy by link. Bots with other values of copy_type (ratio_rank, copy_again, reverse) also name a source, but
// don't follow it.
const copiedBot = { copy_type: oneOf('copy_trade', 'webshare'), copy_from: text, ...botRecord };

// A published bot. Only `trading_bot/detail` contains whether it runs, and which share of the profit its leader receives. Bots in
// lists also have rota, their total return.
export const publishedBot = {
  ...bot,
  user_id: id,
  nickname: assumed(optional(anyText)),
  head_path: assumed(optional(anyText)),
  bot_name: text,
  investment_token: text,
  base_list: textList,
  order_create_time: timestampMs,
  precision: integer,
  invest_num: number,
  invest_num_amount: coinAmount,
  is_copy_trade: optional(boolean),
  signal_expired_at: optional(oneOf(timestampMs, -1, 0)),
  cate_type: optional(anyText),
  order_param_option: optional(anyFields),
  trade_type: optional(anyText),
  trend: optional(anyText),
  custom_type: optional(anyText),
  leverage: optional(multiple),
  is_top: optional(looseBoolean),
  is_hidden: optional(looseBoolean),
  base: optional(anyText),
  quote: optional(anyText),
  base_precision: optional(integer),
  current_invest: optional(anyFields),
  rota: assumed(optional(signed(ratio))),
  // page is a web address if page_type is web.
  banner_info: assumed(optional({ img_url: text, page: text, page_type: text })),
};

// Settings of a bot that others can copy. The app sends all of them with each change, but only changes parameter_hidden and
// enable_follow_closed.
const sharing = {
  fee_rate: fraction,
  allow_parameter_hidden: boolean,
  parameter_hidden: boolean,
  extra_data: anyFields,
  enable_follow_closed: boolean,
};

/** A user in the ranking of copies. All fields are assumed. */
const copier = allAssumed({
  nickname: optional(anyText),
  investment_amount: optional(coinAmount),
  profit: optional(signed(quoteAmount)),
  investment_token: optional(text),
});
/** Assumed fields of bots in a ranking. */
const rankedBot = allAssumed({
  bot_name: optional(anyText),
  nickname: optional(anyText),
  rota: optional(signed(ratio)),
  copy_count: optional(integer),
  leverage: optional(multiple),
  trend: optional(anyText),
});

export const published: Contracts = {
  // Creates the settings when they are first read, so don't call this for users who are only viewing. The server spells it
  // shared_ration; requests contain share_ratio. unique_id identifies the link.
  'GET kolFApi/fetch_or_create_trading_bot_order_v2': {
    tokens: 'Access',
    query: bot,
    response: {
      unique_id: text,
      shared_ration: fraction,
      ...sharing,
      enable_share_ratio: optional(boolean),
      ...anyFields,
    },
  },
  'POST kolFApi/trading_bot_order': {
    tokens: 'Access',
    body: { ...bot, share_ratio: fraction, ...sharing, client_order_id: optional(clientId) },
  },
  'GET kolFApi/trading_bot_order': { query: { unique_id: text } },
  'GET kolFApi/order_feed_list/trading_bot_order': {
    tokens: ['Access', 'None'],
    query: bot,
    response: publishedBot,
  },
  'GET kolTApi/copy_trade/share_background_image': {
    query: { hm_order_type: text, copy_from: text },
    response: { background_image: optional(anyText), ...anyFields },
  },

  // runtime_… is in days, rota_… in percent: 5 means 5%. An end of 0 means no limit.
  'GET kolPApi/ranking/rota_list': {
    tokens: 'None',
    query: {
      runtime_start: optional(oneOf(0, 1, 2)),
      runtime_end: optional(oneOf(0, 1, 2, 7)),
      rota_start: optional(oneOf(0, 5, 10, 20, 50, 80, 100)),
      rota_end: optional(oneOf(0, 5, 10, 20, 50, 80, 100)),
      ...anyFields,
    },
    response: {
      list: optional(
        listOf({
          hm_order_id: text,
          hm_order_type: assumed(text),
          base: text,
          quote: text,
          order_create_time: timestampMs,
          ...rankedBot,
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET kolPApi/ranking/{market_list|order_list}': {
    tokens: 'None',
    query: anyFields,
    response: {
      list: assumed(
        optional(
          listOf({
            ...allAssumed({
              hm_order_id: text,
              hm_order_type: text,
              base: text,
              quote: text,
              order_create_time: timestampMs,
            }),
            ...rankedBot,
            bot_count: assumed(optional(integer)),
            gaining_count: assumed(optional(integer)),
            ...anyFields,
          }),
        ),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },

  // Notices by bot id. invest_in and invest_out contain amount and quote_investment in the quote coin. All notices have
  // update_time, including close, which means that the leader's bot has ended.
  'POST kolTApi/order_notification_list': {
    tokens: 'Access',
    body: { order_list: listOf({ ...bot, timestamp: optional(timestampMs) }) },
    response: anyFields,
  },
  'GET kolTApi/copy_trade_list': {
    tokens: 'Access',
    query: { ...bot, copy_trade_hm_order_id: optional(text) },
    response: { results: listOf(copiedBot), ...anyFields },
  },
  'GET kolTApi/copy_trade_list_v2': {
    tokens: 'Access',
    query: { ...bot, copy_trade_hm_order_id: optional(text) },
    response: listOf(copiedBot),
  },
  'GET kolTApi/eb_lock_fund/list': {
    tokens: ['Access', 'None'],
    query: {},
    response: listOf({
      ...allAssumed({
        hm_order_id: text,
        hm_order_type: text,
        base: text,
        quote: text,
        order_create_time: timestampMs,
      }),
      ...rankedBot,
      total_profit: assumed(optional(signed(quoteAmount))),
      latest_profits: assumed(optional(listOf({ time: timestampMs, profit: signed(quoteAmount) }))),
      ...anyFields,
    }),
  },
  'GET kolTApi/trading_bot/paired_exchange_orders': {
    tokens: 'None',
    query: {
      ...bot,
      page_token: optional(text),
      limit: optional(integer),
      only_paired: optional(true),
      trend: optional(text),
    },
  },
  // Can also return an object with the points as results. For grids, profit only includes grid profit, unlike total_profit.
  'GET kolTApi/trading_bot/history_chart': {
    tokens: 'None',
    query: { ...bot, period: text },
    response: listOf({
      timestamp: timestampMs,
      profit: signed(quoteAmount),
      total_profit: optional(signed(quoteAmount)),
      balance: signed(quoteAmount),
      transaction: numeric,
      investment: optional(quoteAmount),
      quote_investment: optional(quoteAmount),
      quote_price: optional(usdt),
      price: optional(price),
      extra_margin: optional(quoteAmount),
      balance_in_usdt: optional(signed(usdt)),
      total_profit_in_usdt: optional(signed(usdt)),
      base_amount: optional(signed(baseAmount)),
      quote_amount: optional(signed(quoteAmount)),
      delta_grid_profit_usdt: optional(signed(usdt)),
      ...anyFields,
    }),
  },

  // The code 40000300 for a grid_v5 means that the bot is a gridV4 with the same id.
  'GET kolTApi/trading_bot/detail': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: bot,
    response: botRecord,
  },
  // rota is the return for the whole running time, …_ror that of a period, and mdd the maximum drawdown.
  'GET kolTApi/trading_bot/overview': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: bot,
    response: {
      rota: signed(ratio),
      apr: signed(ratio),
      seven_day_ror: signed(ratio),
      thirty_day_ror: signed(ratio),
      half_year_ror: signed(ratio),
      rota_usdt: optional(signed(ratio)),
      seven_day_ror_usdt: optional(signed(ratio)),
      thirty_day_ror_usdt: optional(signed(ratio)),
      half_year_ror_usdt: optional(signed(ratio)),
      mdd: signed(fraction),
      seven_day_mdd: signed(fraction),
      thirty_day_mdd: signed(fraction),
      half_year_mdd: signed(fraction),
      total_income: signed(quoteAmount),
    },
  },
  'GET kolTApi/trading_bot/operation_list': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: { ...bot, limit: optional(integer), page_token: optional(text) },
    response: {
      list: listOf({
        timestamp: timestampMs,
        hm_order_type: text,
        payload: optional(anyFields),
        ...anyFields,
      }),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  // Unlike the lists above, the next two expect the token of the next page as next_page_token.
  'GET kolTApi/trading_bot/daily_profit': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: { ...bot, limit: optional(integer), next_page_token: optional(text) },
    response: {
      records: optional(
        listOf({
          timestamp: timestampMs,
          profit: optional(signed(quoteAmount)),
          staking_profit: optional(signed(coinAmount)),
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
  // api is the annual rate; the server spells it like this.
  'GET kolTApi/trading_bot/daily_profit_detail': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: {
      ...bot,
      day_ts: timestampMs,
      coin: optional(text),
      limit: optional(integer),
      next_page_token: optional(text),
    },
    response: {
      profit: signed(quoteAmount),
      api: signed(ratio),
      count: numeric,
      timestamp: timestamp,
      coin: text,
      records: optional(listOf(anyFields)),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET kolTApi/trading_bot/signal_history': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: { ...bot, base: optional(text), limit: optional(integer), page_token: optional(text) },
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
  'GET kolTApi/trading_bot/signal_kline_history': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: { ...bot, ...anyFields },
  },
  'GET kolTApi/trading_bot/opening_sub_order_list': unchecked,
  // Only the ranking by profit requires rank_type.
  'GET kolTApi/copy_trade_investment_ranking': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: { ...bot, limit: optional(integer), page_token: optional(text) },
    response: { list: optional(listOf({ ...copier, ...anyFields })), ...anyFields },
  },
  'GET kolTApi/copy_trade_profit_ranking': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    query: { ...bot, rank_type: text, limit: optional(integer), page_token: optional(text) },
    response: { list: optional(listOf({ ...copier, ...anyFields })), ...anyFields },
  },
  // Status of an additional purchase. finished and failed are final.
  'GET kolTApi/enhanced_aip/transfer_info': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { action_id: text, hm_order_id: text },
    response: { status: text, ...anyFields },
  },
  'GET kolTApi/smart_copy/arbitrage_stat': { isPathAssumed: true, tokens: 'Access', query: anyFields },
  // Prepares a request that the app then sends. A stop of "0" means none. keyInfo is the user's API key without its secret; it is
  // missing for previews (ROTA_RANK). swap_key_id is a fixed placeholder. For an additional purchase of a recurring plan, it is
  // assumed that the action is invest_in and copy_hm_order_id is the plan's own id.
  'POST kolTApi/order_action': {
    isPathAssumed: true,
    tokens: ['Access', 'None'],
    body: oneOf(
      {
        resource: 'ROTA_RANK',
        hm_order_type: text,
        copy_hm_order_id: text,
        action: 'open',
        amount: anyText,
        key_id: anyText,
        swap_key_id: 'swap_key_id',
      },
      {
        hm_order_type: text,
        copy_hm_order_id: text,
        action: oneOf('open', 'invest_in'),
        amount: anyText,
        key_id: anyText,
        swap_key_id: 'swap_key_id',
        keyInfo: {
          market: optional(anyText),
          cloudKeyId: optional(anyText),
          apiKey: optional({ exchange: text, key_id: text, alias: anyText }),
        },
        base: optional(text),
        leverage: optional(multiple),
        compound: optional(boolean),
        profit_stop_ratio: optional(fraction),
        loss_stop_ratio: optional(notPositive(fraction)),
        signal_param: optional(oneOf(text, anyObject)),
        follow_type: optional(text),
        ...allAssumed({
          once_amount: optional(quoteAmount),
          profit_stop_amount: optional(quoteAmount),
          loss_stop_amount: optional(notPositive(quoteAmount)),
        }),
        sub_order_ids: optional(textList),
      },
    ),
    response: { method: opaque, path: text, payload: optional(opaque) },
  },
  // The body is the payload of the response above.
  'POST kolTApi/order_action/{open|invest_in}': {
    isPathAssumed: true,
    tokens: ['Access without Bearer', 'Access', 'AccessAndSpot signed', 'FullToken signed'],
    body: anyFields,
    response: { action_id: text, hm_order_id: text, ...anyFields },
  },
};
