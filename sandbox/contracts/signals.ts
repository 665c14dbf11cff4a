// Requests and responses of the real services for trading signals.
// No real server has confirmed yet what is "assumed".

import { fraction, multiple, price, signed } from './amounts';
import type { Contracts } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import { anyText, boolean, clientId, cursor, id, looseBoolean, text, textList, timestampMs } from './values';

const pairs = listOf({ base: text, quote: text, ...anyFields });
// Copies of a strategy can trade other coins than those of its alerts. Without trade_symbols, symbols apply.
const strategy = {
  kol_signal_id: text,
  properties: anyFields,
  symbols: pairs,
  trade_symbols: optional(pairs),
  smart_copy_enabled: optional(oneOf(0, 1)),
  signal_type: optional(anyText),
  signal_param: optional(anyText),
  market: optional(anyText),
  share_ratio: optional(fraction),
  default_leverage: optional(multiple),
  max_leverage: optional(multiple),
  loss_stop_ratio: optional(signed(fraction)),
  profit_stop_ratio: optional(fraction),
  compound: optional(looseBoolean),
  kol_info: optional({ display_name: optional(anyText), ...anyFields }),
  ...anyFields,
};
/** Fields of `strategy` in lists, where all of them are assumed, as only responses with a single strategy are confirmed. */
const listedStrategy = {
  symbols: assumed(optional(pairs)),
  trade_symbols: assumed(optional(pairs)),
  ...allAssumed({
    smart_copy_enabled: optional(oneOf(0, 1)),
    signal_type: optional(anyText),
    signal_param: optional(anyText),
    market: optional(anyText),
    share_ratio: optional(fraction),
    default_leverage: optional(multiple),
    max_leverage: optional(multiple),
    loss_stop_ratio: optional(signed(fraction)),
    profit_stop_ratio: optional(fraction),
    compound: optional(looseBoolean),
  }),
  kol_info: assumed(optional({ display_name: optional(anyText), ...anyFields })),
};
// An expired_at of -1 or 0 means that the subscription never expires.
const subscription = { symbols: listOf({ base: text, quote: text }), expired_at: oneOf(timestampMs, -1, 0) };

export const signals: Contracts = {
  'POST signalHost/signal/multi_list': {
    tokens: 'Access',
    body: {
      hm_order_type: text,
      symbols: textList,
      filter_option_all_symbols: boolean,
      signal_type: optional(text),
    },
  },
  'GET signalHost/signal/kol_signal/': {
    // "bare" tokens are sent without "Bearer".
    tokens: ['Access without Bearer', 'None'],
    query: {
      lang: optional(text),
      page_token: optional(text),
      condition: optional(text),
      category: optional(text),
      enable_all_period: optional(1),
    },
    response: {
      signals: optional(
        listOf({ kol_signal_id: id, properties: anyFields, ...listedStrategy, ...anyFields }),
      ),
      page_token: optional(cursor),
      ...anyFields,
    },
  },
  // Copies are disabled if smart_copy_enabled is 0.
  'GET signalHost/signal/kol_signal/{id}/': {
    tokens: 'None',
    query: { lang: text, enable_all_period: optional(1) },
    response: strategy,
  },
  'GET signalHost/signal/kol_signal/{id}/alert/': {
    tokens: 'Access',
    query: { page_token: optional(text) },
    response: {
      alerts: optional(
        listOf({
          time: timestampMs,
          ...allAssumed({
            alert_id: optional(id),
            base: optional(text),
            quote: optional(text),
            signal: optional(text),
            price: optional(price),
          }),
          ...anyFields,
        }),
      ),
      page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET signalHost/signal/kol_signal/{id}/alert/{id}': {
    tokens: 'Access',
    query: {},
    response: { time: timestampMs, ...anyFields },
  },
  'GET signalHost/signal/kol_signal/{id}/previous_alert/': {
    tokens: 'Access',
    query: anyFields,
    response: { time: timestampMs, ...anyFields },
  },
  // symbols are written like BTC_USDT.
  'POST signalHost/signal/kol_signal/{id}/history_alert/': {
    tokens: 'Access',
    query: { lang: text },
    body: { symbols: textList },
    response: listOf(anyFields),
  },
  // The chart is values.data.
  'GET signalHost/signal/kol_signal/{id}/performance/': {
    tokens: 'None',
    query: { period: text },
    response: { kol_signal_id: id, period: anyText, values: anyFields, ...anyFields },
  },
  // Rejected without a subscription. symbols are the coins with enabled alerts.
  'GET signalHost/signal/kol_signal/{id}/subscription/': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: subscription,
  },
  // Subscribes, or changes the coins. The list replaces the old one, and can't be empty.
  'POST signalHost/signal/kol_signal/{id}/subscription/': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { symbols: listOf({ base: text, quote: text }), client_order_id: optional(clientId) },
    response: subscription,
  },
  'GET signalHost/user_signal/': { tokens: 'Access', query: anyFields },
};
