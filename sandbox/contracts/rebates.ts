// Requests and responses of the real services for rebates.
// No real server has confirmed yet what is "assumed".

import { coinAmount, fraction, usdt } from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import {
  anyText,
  boolean,
  clientId,
  cursor,
  date,
  id,
  integer,
  looseBoolean,
  numeric,
  text,
  textList,
  timestampMs,
} from './values';

const feeRates = { maker_fee_rate: fraction, taker_fee_rate: fraction, ...anyFields };
// The amounts are values of balances: spot, futures, and running bots ("invest"). "coin" rates apply to spot pairs, "leverage"
// rates to leveraged tokens.
const membership = {
  vip: id,
  realtime_btc_amount: coinAmount,
  realtime_usdt_amount: usdt,
  realtime_future_btc_amount: coinAmount,
  realtime_future_usdt_amount: usdt,
  coin_fee_rate: fraction,
  leverage_fee_rate: fraction,
  futures_maker_fee_rate: fraction,
  futures_taker_fee_rate: fraction,
  coin_maker_fee_rate: fraction,
  coin_taker_fee_rate: fraction,
  leverage_maker_fee_rate: fraction,
  leverage_taker_fee_rate: fraction,
  invest_usdt_amount: usdt,
  ...anyFields,
};
// Shares of the fee that invited users receive. "prep" stands for perpetual futures, "trelm" for the on-chain wallet.
const feeShares = {
  param_ratio: optional(oneOf(fraction, '')),
  prep_param_ratio: optional(oneOf(fraction, '')),
  trelm_param_ratio: optional(oneOf(fraction, '')),
  prep_bot_param_ratio: optional(oneOf(fraction, '')),
};
// default is 1 for one of the codes, as number or text. Sums are in USDT.
const shareCode = {
  share_code: assumed(text),
  default: optional(looseBoolean),
  remark: assumed(anyText),
  ...feeShares,
  ...allAssumed({
    invite_count: integer,
    trade_count: integer,
    rebate_total: usdt,
    create_time: timestampMs,
    client_order_id: optional(text),
  }),
};
const rebateType = oneOf('PERPETUAL', 'SPOT', 'LEVERAGE_TOKEN', 'ARBITRAGE', 'DUAL', 'PERPETUAL_BOT');

// In the current sums, invite_deposit_count only contains users with a deposit in the last 7 days; invite_deposit_count_all has
// no such limit.
const sums = {
  rebate_total: usdt,
  spot_trade_total: usdt,
  prep_trade_total: usdt,
  prep_bot_trade_total: optional(usdt),
  invite_count: integer,
  invite_deposit_count: integer,
  invite_rebate_count: integer,
};
// The server spells it level_ration.
const level = { current_level_data: { level_ration: fraction, trade_total: usdt, ...anyFields } };

export const rebates: Contracts = {
  // vip is a number, or "mm" for market makers.
  'GET rebateHost/vip/': { tokens: ['Access', 'Access without Bearer'], query: {}, response: membership },
  'GET rebateHost/vip/{levels|benefits}/': unchecked,
  // rebate_level is the percentage of their friends' fees that users receive, or "pro" for the level above 30.
  'GET rebateHost/level/': {
    tokens: ['Access', 'Access without Bearer'],
    query: {},
    response: {
      rebate_level: optional(oneOf(0, 10, 20, 25, 30, 'pro')),
      current_level: optional({ level: id, invite_number: optional(numeric), ...anyFields }),
      next_level: optional({ level: id, invite_number: optional(numeric), ...anyFields }),
      current_invite_number: optional(numeric),
      ...anyFields,
    },
  },
  // pair is written like BTC_USDT. pairs is repeated for each pair.
  'GET rebateHost/user_fee': { tokens: 'Access', query: { pair: text }, response: feeRates },
  'GET rebateHost/user_fees': {
    tokens: 'Access',
    query: { pairs: optional(oneOf(textList, text)) },
    response: { fee_rates: listOf({ pair: text, ...feeRates }), ...anyFields },
  },
  'GET rebateHost/v2/velkor_link': {
    tokens: 'Access',
    query: {},
    response: { share_code: text, ...anyFields },
  },
  'POST rebateHost/v2/bind_inviter': unchecked,
  'GET rebateHost/v2/my_inviter': {
    tokens: ['Access', 'Access without Bearer'],
    query: {},
    response: { share_code: optional(anyText), user_id: optional(id), ...anyFields },
  },
  // Sums are in USDT. yesterday only contains that day.
  'GET rebateHost/v2/rebate_full': {
    tokens: 'Access',
    query: {},
    response: {
      basic_info: { current: { ...sums, invite_deposit_count_all: integer }, yesterday: sums },
      rebate_level: { user_tag: text, spot: level, prep: level, prep_bot: optional(level), trelm: level },
      max_cashback_rate: { spot_rate: fraction, prep_rate: fraction, trelm_rate: fraction },
      ...anyFields,
    },
  },
  // Values in USDT at the time of payment.
  'GET rebateHost/v2/rebate_stat': {
    tokens: 'Access',
    query: {},
    response: {
      rebate_stat: allAssumed({
        total: usdt,
        yesterday: usdt,
        kinds: listOf({ rebate_type: rebateType, total: usdt, yesterday: usdt }),
      }),
    },
  },
  // The oldest day first, with values in USDT. Days (UTC) and types without rebates are missing.
  'GET rebateHost/v2/rebate_history': {
    tokens: 'Access',
    query: { start_time: date, end_time: date },
    response: {
      list: optional(
        listOf(
          allAssumed({
            date: date,
            total: usdt,
            kinds: listOf({ rebate_type: rebateType, value: coinAmount }),
          }),
        ),
      ),
      ...anyFields,
    },
  },
  'GET rebateHost/v2/invite_link_list': {
    tokens: 'Access',
    query: {},
    response: {
      list: optional(
        listOf({
          ...allAssumed({ share_code: text, remark: anyText, invite_count: integer, rebate_total: usdt }),
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  // total includes all pages. page starts with 1. Names are masked.
  'GET rebateHost/v2/invite_user_list': {
    tokens: 'Access',
    query: { page: integer, page_size: integer },
    response: {
      list: optional(
        listOf({
          ...allAssumed({
            user_id: text,
            nickname: anyText,
            share_code: text,
            register_time: timestampMs,
            has_deposited: boolean,
            has_traded: boolean,
            rebate_total: usdt,
          }),
          ...anyFields,
        }),
      ),
      total: integer,
      ...anyFields,
    },
  },
  'GET rebateHost/v2/share_code_list': {
    tokens: 'Access',
    query: {},
    response: { list: optional(listOf({ ...shareCode, ...anyFields })), ...anyFields },
  },
  'POST rebateHost/v2/create_share_code': {
    tokens: 'Access',
    body: { ...feeShares, remark: anyText, default: optional(1), client_order_id: optional(clientId) },
    response: shareCode,
  },
  // Missing fields keep their value.
  'POST rebateHost/v2/share_code_operation': {
    tokens: 'Access',
    body: { share_code: text, ...feeShares, remark: optional(anyText), default: optional(1) },
    response: shareCode,
  },
  // Empty for users without an inviter.
  'GET rebateHost/v2/bound_share_code_info': {
    tokens: 'Access',
    query: {},
    response: {
      ...allAssumed({ share_code: optional(text), user_id: optional(text), nickname: optional(anyText) }),
      ...feeShares,
      ...anyFields,
    },
  },
  // Rebates are paid for other users' fees, cashbacks for the user's own ones, in the coin of the fee.
  'GET rebateHost/v2/commission/rebates': {
    tokens: 'Access',
    query: { commission_type: oneOf('rebate', 'cashback'), next_page_token: optional(text), limit: integer },
    response: {
      rebates: optional(
        listOf({
          ...allAssumed({
            rebate_id: text,
            coin: text,
            value: coinAmount,
            rebate_type: rebateType,
            timestamp: timestampMs,
          }),
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'POST rebateHost/v2/kol/benefit/transaction': {
    tokens: 'Access',
    body: { start_time: timestampMs, end_time: timestampMs, page_size: integer, ...anyFields },
  },

  // The first number only has users whom the user invited, the second one also those whom they invited, and so on.
  'GET brokerApiHost/commission/statistics/users/': {
    tokens: 'Access',
    query: {},
    response: { child_node_count: numeric, total_node_count: numeric, ...anyFields },
  },
  'GET brokerApiHost/commission/rebates/': {
    tokens: 'Access',
    query: { limit: 500 },
    response: listOf({
      coin: text,
      timestamp: timestampMs,
      value: coinAmount,
      rebate_type: rebateType,
      ...anyFields,
    }),
  },
  // The value of the first entry is the total in USDT.
  'GET brokerApiHost/commission/': {
    tokens: 'Access',
    query: { from: optional(timestampMs) },
    response: listOf({ value: coinAmount, ...anyFields }),
  },
};
