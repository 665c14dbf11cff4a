// Describes requests and responses of the real services for trading signals.

import { assumedRow, type Rows } from './row';

// Accepted tokens (any of those in `[]`), request and response by path: see row.ts. The notation of fields.ts, in short: `a?` can
// be missing, `~a` isn't confirmed by a real server yet ("assumed"), `a:x|y` is one of these values, `a:x|x` always x, and
// `a:Price|` can be empty.

const pairs = '[base quote …]';
// Copies of a strategy can trade other coins than those of its alerts. Without trade_symbols, symbols apply.
const strategy =
  `kol_signal_id properties{…} symbols${pairs} trade_symbols?${pairs} smart_copy_enabled?:0|1 signal_type?:blank ` +
  'signal_param?:blank market?:blank share_ratio?:Fraction default_leverage?:Times max_leverage?:Times loss_stop_ratio?:±Fraction ' +
  'profit_stop_ratio?:Fraction compound?:toggle kol_info?{display_name?:blank …} …';
/** Fields of `strategy` in lists, where all of them are assumed, as only responses with a single strategy are confirmed. */
const listedStrategy =
  `~symbols?${pairs} ~trade_symbols?${pairs} ~smart_copy_enabled?:0|1 ~signal_type?:blank ~signal_param?:blank ` +
  '~market?:blank ~share_ratio?:Fraction ~default_leverage?:Times ~max_leverage?:Times ~loss_stop_ratio?:±Fraction ' +
  '~profit_stop_ratio?:Fraction ~compound?:toggle ~kol_info?{display_name?:blank …}';
// An expired_at of -1 or 0 means that the subscription never expires.
const subscription = 'symbols[base quote] expired_at:ms|-1|0';

export const signals: Rows = {
  'POST signalHost/signal/multi_list': [
    'Access',
    'hm_order_type symbols:texts filter_option_all_symbols:flag signal_type?',
  ],
  'GET signalHost/signal/kol_signal/': [
    // "bare" tokens are sent without "Bearer".
    ['bare Access', 'None'],
    'lang? page_token? condition? category? enable_all_period?:1|1',
    `signals?[kol_signal_id:id properties{…} ${listedStrategy} …] page_token?:cursor …`,
  ],
  // Copies are disabled if smart_copy_enabled is 0.
  'GET signalHost/signal/kol_signal/{id}/': ['None', 'lang enable_all_period?:1|1', strategy],
  'GET signalHost/signal/kol_signal/{id}/alert/': [
    'Access',
    'page_token?',
    'alerts?[time:ms ~alert_id?:id ~base? ~quote? ~signal? ~price?:Price …] page_token?:cursor …',
  ],
  'GET signalHost/signal/kol_signal/{id}/alert/{id}': ['Access', '', 'time:ms …'],
  'GET signalHost/signal/kol_signal/{id}/previous_alert/': ['Access', '…', 'time:ms …'],
  // symbols are written like BTC_USDT.
  'POST signalHost/signal/kol_signal/{id}/history_alert/?lang': ['Access', 'symbols:texts', '[…]'],
  // The chart is values.data.
  'GET signalHost/signal/kol_signal/{id}/performance/': [
    'None',
    'period',
    'kol_signal_id:id period:blank values{…} …',
  ],
  // Rejected without a subscription. symbols are the coins with enabled alerts.
  'GET signalHost/signal/kol_signal/{id}/subscription/': assumedRow('Access', '', subscription),
  // Subscribes, or changes the coins. The list replaces the old one, and can't be empty.
  'POST signalHost/signal/kol_signal/{id}/subscription/': assumedRow(
    'Access',
    'symbols[base quote] client_order_id?:ownId',
    subscription,
  ),
  'GET signalHost/user_signal/': ['Access', '…'],
};
