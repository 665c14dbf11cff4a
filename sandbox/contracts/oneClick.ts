// Requests and responses of the real services for one-click positions.
// No real server has confirmed yet what is "assumed".

import { baseAmount, coinAmount, fraction, multiple, price, quoteAmount, signed, stopValue } from './amounts';
import { type Contracts, unchecked } from './contract';
import { addFields, anyFields, assumed, jsonText, listOf, oneOf, optional } from './fields';
import { oneClickPosition } from './newerBotRecords';
import { boolean, text, timestampMs } from './values';

/**
 * Passed to addFields together with the four modes, so each field is stated once and a change here
 * reaches both the profit and the loss exit. All three may be left out. The add_tpsl and edit_tpsl
 * request doesn't use these: it states its own amount and slippage, and both are required there.
 */
const exitOptions = {
  amount: optional(baseAmount),
  slippage: optional(fraction),
  is_ai_slippage: optional(boolean),
};

/** Rates are relative to the margin, amounts are profits. Both are negative for losses. */
const exit = addFields(
  oneOf(
    { mode: 'simple_rate', details: listOf({ value: signed(fraction) }) },
    { mode: 'simple_amount', details: listOf({ value: signed(quoteAmount) }) },
    { mode: 'simple_price', details: listOf({ value: price }) },
    { mode: 'simple_trailing', trailing: { draw_down: fraction, trigger_rate: optional(fraction) } },
  ),
  exitOptions,
);

/**
 * Profit and loss are optional independently of each other, so { version: 'v2', loss: … }
 * describes a position with a stop and no target. The version is a fixed word and has to be there
 * even then. Two requests carry this as text through jsonText: opening a position, where the whole
 * text may be left out, and tpsl/, where it is required. A change here alters both.
 */
const exits = { profit: optional(exit), loss: optional(exit), version: 'v2' };

/**
 * Each key joins method, host and path. {id} stands for a part that varies, and
 * {add_tpsl|edit_tpsl} lets one entry cover both paths with the same body. Where anyFields is
 * spread in, the named fields are the ones that are stated and others may come along; the
 * slippage/ body has no such spread, so a new field must be added there by name. isPathAssumed
 * marks a doubtful path, assumed(…) a doubtful field. When opening, the price of a portfolio entry
 * may be missing or an empty text.
 */
export const oneClick: Contracts = {
  'GET tradingBotApiHost/futures_lite/trade_history': {
    tokens: 'AccessAndSpot',
    query: { base: text, quote: text, end_time: optional(timestampMs) },
    response: {
      results: optional(listOf({ timestamp: timestampMs, side: text, ...anyFields })),
      ...anyFields,
    },
  },
  // 0 or negative: no liquidation price.
  'POST tradingBotApiHost/futures_lite/{id}/add_position_check/': {
    tokens: 'AccessAndSpot',
    body: { hm_order_id: text, ...anyFields },
    response: { liquidate_price: optional(signed(price)), ...anyFields },
  },
  'POST tradingBotApiHost/futures_lite/{id}/add_position/': {
    tokens: 'AccessAndSpot',
    body: {
      hm_order_id: text,
      quote_invest: optional(quoteAmount),
      slippage: optional(fraction),
      ...anyFields,
    },
  },
  // quote_invest is the margin, reverse_margin an additional reserve. price and side refer to the traded pair.
  'POST tradingBotApiHost/futures_lite/': {
    isPathAssumed: true,
    body: {
      quote: text,
      hm_order_data: {
        quote_invest: quoteAmount,
        reverse_margin: assumed(optional(quoteAmount)),
        slippage: optional(fraction),
        tp_sl_params: optional(jsonText(exits)),
        portfolio: listOf({
          base: text,
          leverage: multiple,
          side: oneOf('BUY', 'SELL'),
          mode: text,
          price: optional(oneOf(price, '')),
          post_only: assumed(optional(true)),
          ...anyFields,
        }),
        ...anyFields,
      },
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/futures_lite/recommend_slippage': {
    isPathAssumed: true,
    query: { base: text, quote: text, trend: oneOf('long', 'short') },
    response: { long_slippage: assumed(fraction), short_slippage: assumed(fraction), ...anyFields },
  },
  'GET tradingBotApiHost/futures_lite/{position_limit|stats|prop_trading}': unchecked,
  'GET tradingBotApiHost/futures_lite/{id}/': { query: {}, response: oneClickPosition },
  'GET tradingBotApiHost/futures_lite/{id}/{position_records|tpsl_records|idle_funds}/': unchecked,
  // "0" disables the limit. status is the current step: close or reduce_position. The names for opening and adding are unknown.
  'POST tradingBotApiHost/futures_lite/{id}/slippage/': {
    body: { hm_order_id: text, slippage: fraction, status: text },
  },
  'POST tradingBotApiHost/futures_lite/{id}/transfer/': {
    isPathAssumed: true,
    body: { type: text, direction: oneOf('in', 'out'), coin: text, amount: coinAmount, ...anyFields },
  },
  'POST tradingBotApiHost/futures_lite/{id}/cancel/': {
    isPathAssumed: true,
    body: { slippage: optional(fraction), ...anyFields },
  },
  'POST tradingBotApiHost/futures_lite/{id}/tpsl/': {
    isPathAssumed: true,
    body: { tp_sl_params: jsonText(exits), ...anyFields },
  },
  'POST tradingBotApiHost/futures_lite/{id}/{add_tpsl|edit_tpsl}/': {
    isPathAssumed: true,
    body: {
      conf_type: oneOf('profit', 'loss'),
      mode: text,
      value: stopValue,
      trigger_rate: optional(fraction),
      amount: baseAmount,
      slippage: fraction,
      ...anyFields,
    },
  },
  'POST tradingBotApiHost/futures_lite/{id}/{note|liquidate|cancel_tpsl}/': unchecked,
};
