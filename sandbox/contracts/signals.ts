import { chosen, type Rows } from './row';

const pairs = '[base quote …]';
// What trades a strategy may have coins of its own; where it has none, symbols stand in.
const strategy =
  `kol_signal_id properties{…} symbols${pairs} trade_symbols?${pairs} smart_copy_enabled?:0|1 signal_type?:blank ` +
  'signal_param?:blank market?:blank share_ratio?:Fraction default_leverage?:Times max_leverage?:Times loss_stop_ratio?:±Fraction ' +
  'profit_stop_ratio?:Fraction compound?:toggle kol_info?{display_name?:blank …} …';
/** Only a strategy's own page is known to tell these: that its list does, too, was made up here. */
const listed =
  `~symbols?${pairs} ~trade_symbols?${pairs} ~smart_copy_enabled?:0|1 ~signal_type?:blank ~signal_param?:blank ` +
  '~market?:blank ~share_ratio?:Fraction ~default_leverage?:Times ~max_leverage?:Times ~loss_stop_ratio?:±Fraction ' +
  '~profit_stop_ratio?:Fraction ~compound?:toggle ~kol_info?{display_name?:blank …}';
// An end of -1 or 0 is none.
const subscription = 'symbols[base quote] expired_at:ms|-1|0';

export const signals: Rows = {
  'POST signalHost/signal/multi_list': [
    'Access',
    'hm_order_type symbols:texts filter_option_all_symbols:flag signal_type?',
  ],
  // x:1|1 is always 1.
  'GET signalHost/signal/kol_signal/': [
    ['bare Access', 'None'],
    'lang? page_token? condition? category? enable_all_period?:1|1',
    `signals?[kol_signal_id:id properties{…} ${listed} …] page_token?:cursor …`,
  ],
  // A smart_copy_enabled of 0 forbids the copy.
  'GET signalHost/signal/kol_signal/{id}/': ['None', 'lang enable_all_period?:1|1', strategy],
  'GET signalHost/signal/kol_signal/{id}/alert/': [
    'Access',
    'page_token?',
    'alerts?[time:ms ~alert_id?:id ~base? ~quote? ~signal? ~price?:Price …] page_token?:cursor …',
  ],
  'GET signalHost/signal/kol_signal/{id}/alert/{id}': ['Access', '', 'time:ms …'],
  'GET signalHost/signal/kol_signal/{id}/previous_alert/': ['Access', '…', 'time:ms …'],
  // symbols are texts: BTC_USDT.
  'POST signalHost/signal/kol_signal/{id}/history_alert/?lang': ['Access', 'symbols:texts', '[…]'],
  // The curve is the data of values.
  'GET signalHost/signal/kol_signal/{id}/performance/': [
    'None',
    'period',
    'kol_signal_id:id period:blank values{…} …',
  ],
  // Who has no subscription is refused. Its coins are those whose alerts are on.
  'GET signalHost/signal/kol_signal/{id}/subscription/': chosen('Access', '', subscription),
  // Subscribes, or chooses the coins anew: all of them stand here, and at least one.
  'POST signalHost/signal/kol_signal/{id}/subscription/': chosen(
    'Access',
    'symbols[base quote] client_order_id?:ownId',
    subscription,
  ),
  'GET signalHost/user_signal/': ['Access', '…'],
};
