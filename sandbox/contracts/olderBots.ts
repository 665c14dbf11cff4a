// Describes requests and responses of the real services for older bots.

import { assumedRow, type Proof, type Rows } from './row';

// Accepted tokens (`[]`: any, "bare": without "Bearer "), request and response by path. The first matching row applies. What is
// "assumed" isn't confirmed by a real server yet: rows that are just 'assumed' aren't checked, those of `assumedRow` are. The
// notation of fields.ts, which also explains types such as `figure`, in short: `a?` can be missing, `~a` is assumed, `a:x|y` is
// one of these values, `a:x|x` always x, `a:Price|` can be empty, `a:±Price` can be negative, `a:-Price` is never positive,
// `a:#Price` is a number instead of a text, `a[…]` is a list, `…` allows further fields, ` / ` separates alternative forms.
// Sockets have the query, the app's messages, the server's.

/** Signed with the spot key. Which token is sent is unknown. */
const spotKey: Proof[] = [
  'None signed',
  'Access signed',
  'Spot signed',
  'AccessAndSpot signed',
  'FullToken signed',
  'bare Access signed',
  'bare Spot signed',
  'bare AccessAndSpot signed',
  'bare FullToken signed',
];

const bot =
  'hm_order_id hm_order_type hm_order_data{…} user_id:id base:blank quote exchange?:blank status ' +
  'create_time:ms close_time?:time|0';
/** Savings plans and TWAP orders. The time of their last trade is in seconds, unlike the times of their orders. */
export const buyingPlan =
  'hm_order_type:aip|twap hm_order_id hm_order_data{…} create_time:ms lastTradeTimestamp?:seconds ' +
  'last_trade_timestamp?:seconds …';
const sellModel = 'TO_USDT|TO_QUOTE|NOT_SELL';
/** Start condition and stops of a new bot. */
export const newStops =
  'loss_stop?:Stop| loss_stop_limit_price?:Price| loss_stop_high?:Stop| loss_stop_limit_high_price?:Price| ' +
  'loss_stop_type?:blank loss_stop_delay?:figure profit_stop?:Stop| profit_stop_limit_price?:Price| ' +
  'profit_stop_type?:blank profit_stop_delay?:figure condition?:Price| condition_direction?:direction| ' +
  'open_price?:Price|';
/** Fields for creating a spot grid. Investments that don't apply are "0". */
export const newGrid =
  'base quote type top:Price bottom:Price row:count grid_type:arithmetic|geometric earn_coin ' +
  `trend:long|short|no_trend base_total_investment:Base quote_total_investment:Quote slippage?:Fraction| ${newStops} ` +
  'open_position_buy_limit?:Price| open_position_sell_limit?:Price| leverage?:1|1 extra_margin?:| ' +
  `close_sell_model_profit_stop?:|${sellModel} close_sell_model_loss_stop?:|${sellModel} share_profit_type?:blank ` +
  'per_volume?:Base moving_indicator_type?:sma|sma moving_indicator_interval? moving_indicator_param?:figure ' +
  'moving_trailing_up_param?:figure cate_type? copy_type? copy_from? copy_bot_order_id? source? note?:blank';
/** Change of a stop. An empty price removes it. */
export const changedStop = 'type:stop-profit|stop-loss|condition price:Stop| direction?:direction stop_type?';
const botPage = `results[${bot} …] next_page_token?:cursor`;
const pair = 'exchange base quote';

const closingOptions =
  'convert_into_earn_coin?:flag close_sell_model?:TO_USDT|TO_QUOTE|NOT_SELL close_slippage?:Fraction close_note?';
const closing = `hm_order_id ${closingOptions}`;

const market = 'precision{amount:figure price:figure} limits:object';
/** Fields that can be empty are null instead. */
const grid =
  `hm_order_type ${pair} base_total_investment:Base|null quote_total_investment:Quote|null top:Price ` +
  `bottom:Price row:figure earn_coin trend grid_type loss_stop:decimal|null profit_stop:decimal|null ${market} ` +
  'leverage:Times|null per_volume:Base|null open_price:Price|null condition:Price|null ' +
  'condition_direction:direction|null fee_rate:Fraction|null';
const holdings = `market base quote got_base_amount:Base got_quote_amount:Quote per_volume?:Base ${market}`;
const proposal = 'base quote picked:flag annualized:±Ratio';

const transfer = 'type:profit|margin|investment|invest direction:in|out coin amount:Coin';
// create_time is in milliseconds, as number or text.
const transfers =
  'results?[transfer_id:id status error?:blank create_time:time amount:±Coin coin ~type? ~direction?:in|out …] ' +
  'next_page_token?:cursor';

const exchangeOrder =
  'exchange_order_id type base quote symbol timestamp:time status side:buy|sell price:Price amount:Base ' +
  'filled?:Base cost?:Quote';
// In milliseconds; null before the first trade.
const lastTrade = 'lastTradeTimestamp:ms|null';
export const moving =
  'moving_indicator_type:sma|sma moving_indicator_interval moving_indicator_param:figure ' +
  'moving_trailing_up_param:figure';

export const olderBots: Rows = {
  // Creating and closing bots
  // Market purchases have `quantity`, in the quote coin. All other orders have `amount`, in the base coin.
  'POST TRADE_HOST/orders/stop_limit_pro/': [
    'Access signed',
    'type:market|market side:buy|buy quantity:Quote stop:Price amount?:never … / ' +
      'type:market|market side:sell|sell amount:Base stop:Price quantity?:never … / ' +
      'type side:buy|sell amount:Base stop:Price limit:Price quantity?:never …',
  ],
  // Without a price, amount is the value to spend. This also applies to purchases with a trailing ratio.
  'POST TRADE_HOST/orders/smartTrade/': [
    'bare Access',
    'smart_type:smart_trade_sell_only|smart_trade_sell_only trigger:Price amount:Base trailing_percentage:Fraction … / ' +
      'buy:0|0 amount:Quote … / buy:Price amount:Base …',
    'status hm_order_id? …',
  ],
  // A buy price of "0" sells existing coins.
  'POST TRADE_HOST/orders/trailingStop/': [
    'bare Access',
    'base quote buy:Price trigger:Price amount:Base tickerPrice:Price trailing_percentage:Fraction loss_stop:Price …',
    'status hm_order_id? …',
  ],
  'POST TRADE_HOST/orders/{gridV3|gridV4}/': ['bare Access', newGrid, 'status hm_order_id? …'],
  // Stops have the same names as for running bots, other names are assumed. safety_orders is the number of steps.
  'POST TRADE_HOST/orders/martingale/': [
    'bare Access',
    'type sub_type?:normal|smart_trade quote base_list?:texts coins[base ~price_scale_type ~price_scale_param:figure|object ' +
      '~safety_orders:count …] ~max_active_coins?:count total_invest:Quote stop_loss_percentage?:-Fraction|null ' +
      'unrealized_stop_loss_percentage?:-Fraction|null copy_type? copy_from? copy_bot_order_id? source? note?:blank',
    'status hm_order_id? …',
  ],
  'POST TRADE_HOST/orders/smart_rebalance/': [
    'bare Access',
    'quote investment:Quote portfolio[base percent:Fraction slippage?:Fraction| condition?:Price| …] ' +
      'stop_profit_percent?:Fraction| stop_loss_percent?:-Fraction| …',
    'status hm_order_id? …',
  ],
  'POST TRADE_HOST/orders/{fsa|cm_fsa|reverse_fsa}/': [
    'bare Access',
    'investment:Quote price_diff_limit?:±Fraction| …',
    'status hm_order_id? …',
  ],
  'POST TRADE_HOST/orders/smart_copy/': [
    'bare Access',
    'amount:Quote profit_stop_ratio?:Fraction loss_stop_ratio?:-Fraction …',
    'status hm_order_id? …',
  ],
  // Without start_time, the plan starts at once. staking: the bought coins earn rewards.
  'POST TRADE_HOST/orders/{aip|enhanced_aip}/': [
    'bare Access',
    '~start_time?:ms ~staking?:flag …',
    'status hm_order_id? …',
  ],
  'POST TRADE_HOST/orders/{type}/': ['bare Access', '…', 'status hm_order_id? …'],
  // No body: the client id is in the query.
  'POST TRADE_HOST/orders/stop_limit_pro/{id}/cancel/?client_order_id?:ownId': ['Access signed', ''],
  // portfolio has the coins to sell. close_sell_model is ignored.
  'POST TRADE_HOST/orders/smart_rebalance/{id}/cancel/': [
    'Access',
    'hm_order_id convert_into_earn_coin:flag portfolio?[base close_slippage?:Fraction] close_note?',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/cancel/': ['Access', closing],
  'POST TRADE_HOST/order/cancel': ['Access', closing],
  'POST TRADE_HOST/order/cancel_all': ['bare Access', '…'],
  'POST TRADE_HOST/orders/{type}/check/': 'assumed',
  'POST TRADE_HOST/order/{recover|take_profit}': ['bare Access', 'hm_order_id'],

  // Deposits and withdrawals of running bots
  'POST TRADE_HOST/orders/smart_rebalance/{id}/transfer/': [
    ['bare Access', 'Access'],
    // allocate_out returns small remaining balances. Its coin is "_", and it has no amount.
    'type:allocate_out|profit|margin|investment|invest direction:in|out coin amount?:Coin',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/transfer/': ['Access', transfer, 'transfer_id:id …'],
  'GET TRADE_HOST/orders/{type}/{id}/{transfer|transfer_history}/': [
    'Access',
    'type? page_token?',
    transfers,
  ],
  'GET TRADE_HOST/orders/{type}/{id}/idle_funds/': ['Access', ''],
  'POST TRADE_HOST/orders/{type}/{id}/adjust_params/': [
    'Access',
    // quote_invest is the amount to add, not the new total. "0" only changes the range.
    'top:Price| bottom:Price| row:decimal| quote_invest:Quote type',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/profit_auto_reinvest/': ['Access', '…'],
  'POST TRADE_HOST/order/{type}/min_overweight': ['None', grid, 'min_investment?:Quote …'],

  // Changes of running bots
  'POST TRADE_HOST/orders/{type}/{id}/{pause|resume}/': ['Access', ''],
  'POST TRADE_HOST/orders/{type}/{id}/interrupt/': ['bare Access', ''],
  // For portfolio bots, it is an assumption that this request changes the stops.
  'POST TRADE_HOST/orders/{type}/{id}/trigger_price/': [
    'Access',
    `[${changedStop} stop_high_price?:Price stop_delay?:decimal| loss_stop_sell_model? profit_stop_sell_model?]`,
  ],
  // An empty body disables the moving grid.
  'POST TRADE_HOST/orders/{type}/{id}/moving_grid_option/': ['Access', `${moving} / `, `${moving} …`],
  'POST TRADE_HOST/orders/martingale/{id}/stop_scaling_price/': [
    'bare Access',
    // "0" removes a limit.
    'base stop_scaling_price?:Price stop_scaling_price_bottom?:Price',
  ],
  'POST TRADE_HOST/orders/martingale/{id}/update_stop_percentage/': [
    'bare Access',
    // -0.2 stops at a loss of 20%, 0.1 at a remaining profit of 10%. null removes a limit.
    'stop_profit_percentage:Fraction|null / ' +
      'stop_loss_percentage:null|null unrealized_stop_loss_percentage:±Fraction|null / ' +
      'stop_loss_percentage:±Fraction unrealized_stop_loss_percentage:null|null',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/update_portfolio/': [
    'bare Access',
    'portfolio[base percent:Fraction isDeleted?:flag] allocate_out:flag',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/update_rebalance_param/': [
    'bare Access',
    // The parameter is a fraction for thresholds (0.01 is 1%), and JSON text for momentum rules.
    'rebalance_enabled:flag rebalance_trigger_type? rebalance_param?',
  ],
  'PATCH TRADE_HOST/orders/cm_fsa/{id}/': ['Access', 'auto_settlement:flag'],
  // interval is in seconds.
  'POST TRADE_HOST/orders/enhanced_aip/{id}/adjust_param/': [
    'Access',
    'base interval?:figure per_volume?:Quote price_limit?:Price|',
  ],
  'POST TRADE_HOST/order/update_grid_fee_rate': [
    'bare Access',
    'hm_order_id set_to_exchange:flag fee_rate:Fraction',
  ],
  'POST TRADE_HOST/orders/{id}/note/': ['Access', 'note:blank'],
  'POST TRADE_HOST/orders/{type}/{id}/customize_name/': ['Access', 'customize_name'],
  'POST TRADE_HOST/orders/{type}/{id}/rename/': ['bare Access', 'user_order_name', 'user_order_name …'],

  // Validations before a bot is created
  'POST TRADE_HOST/order/grid_pro/verify_order': [
    'None',
    grid,
    'result:toggle reason?:blank min_base_investment?:Base min_quote_investment?:Quote …',
  ],
  'POST TRADE_HOST/order/check_grid_balance_enough': [
    'None',
    `${holdings} top:Price bottom:Price row_cnt:decimal volume_reset?:figure check_price?:Price units?:figure`,
    'need_base:Base need_quote:Quote real_need_base:Base real_need_quote:Quote …',
  ],
  'POST TRADE_HOST/order/get_per_vol_by_use_percent': [
    'None',
    `${holdings} top:Price bottom:Price row_cnt:decimal balance_percent:#Fraction`,
    'per_volume:Base …',
  ],
  'POST TRADE_HOST/order/check_strategy_ig_balance_enough_v2': ['None', '…'],
  'POST TRADE_HOST/order/get-trade-limit': [
    'None',
    `min_price:Price max_price:Price ${market}`,
    'amount{min:figure|null max:figure|null} cost{min:figure|null max:figure|null} …',
  ],
  'POST TRADE_HOST/order/get_aip_limits': ['None', `${pair} market_info{${market}}`],
  'GET TRADE_HOST/orders/{type}/max_per_volume/': [
    'Access',
    'top:Price bottom:Price row:count base_amount?:Base quote_amount?:Quote …',
    'per_volume:Base …',
  ],
  // use is always "grid".
  'POST TRADE_HOST/order/{ask_trade_permission|query_trade_permission}': ['bare Access', 'use:grid|grid'],
  'POST TRADE_HOST/order/query_grid_fee_rate': ['bare Access', 'exchange', 'fee_rate:Fraction …'],
  'GET TRADE_HOST/order/funding_rate': ['bare Access', pair],
  'GET TRADE_HOST/orders/{funding_fee_rates|coin_margined_funding_fee_rates}/': ['None', '', '[…]'],

  // Suggestions
  'POST TRADE_HOST/ai/{aip_back_test|unlimited_strategy}': ['None', pair],
  'POST TRADE_HOST/ai/most_volume': ['None', 'exchange', `[${proposal} volatility?:Fraction …]`],
  // exchange can contain several markets, separated by commas.
  'POST TRADE_HOST/ai/{batch_most_volume|stable_follow_square|mainstream_follow_square}': [
    'None',
    'exchange',
    `[exchange ${proposal} volatility?:Fraction …]`,
  ],
  'POST TRADE_HOST/ai/get_pairs': ['None', 'exchange'],
  'POST TRADE_HOST/ai/get_strategy': ['None', 'exchange', `[${proposal} volume_to?:Quote …]`],
  // pair is in lower case: btc_usdt
  'GET TRADE_HOST/order/grid_pro/bearish_ratio': ['None', 'pair'],
  'GET TRADE_HOST/indicator/hv/rank/': [
    'None',
    'exchange? …',
    'list?[rank:figure base quote value:figure …] …',
  ],
  'GET TRADE_HOST/order/statistic/bots': ['None', ''],
  // At most one of exchange, base and quote.
  'GET TRADE_HOST/pool/bots': ['None', 'hm_order_type:blank exchange? base? quote?'],
  'GET TRADE_HOST/pool/my_bots': ['bare Access', 'hm_order_type exchange? base? quote?'],
  'POST TRADE_HOST/pool/copy_bot': ['bare Access', 'bot_id:id'],

  // Lists and counts
  'GET TRADE_HOST/order/basic_infos': [
    'bare Access',
    'exchange? pgno:count pgnm:count status:running|finished base? quote? hm_order_type? key_id?',
    `[${bot} …]`,
  ],
  'GET TRADE_HOST/order/order_count': [
    'bare Access',
    'exchange status base? quote? hm_order_type? key_id?',
    'total:count …',
  ],
  'GET TRADE_HOST/order/grid_profits': [
    'bare Access',
    'type',
    'total_profit:±Quote ~total_currencies[…] ~profit_data[…] …',
  ],
  'GET TRADE_HOST/orders/statistical/quantity/': ['bare Access', '', '[hm_order_type num:count …]'],
  'GET TRADE_HOST/orders/': ['bare Access', 'exchange? status? page_token? base? quote? copy_type?', botPage],
  'GET TRADE_HOST/orders/v2/': [
    ['Access', 'bare Access'],
    'hm_order_types? exchange? status?:running|finished page_token? base? quote? copy_type?',
    botPage,
  ],
  'GET TRADE_HOST/orders/stop_limit_pro/': [
    'bare Access',
    'key_id? exchange? status? page_token? base? quote? copy_type?',
    botPage,
  ],
  'GET TRADE_HOST/orders/{type}/': [
    'bare Access',
    'exchange? status? page_token? base? quote? copy_type?',
    botPage,
  ],
  // share_code is the referral code of the user who shares the bot, user_id their id. The leader's share of a copy's profit is
  // share_ratio in hm_order_data, as a fraction.
  'GET TRADE_HOST/orders/order_share/{id}': [
    'None',
    '',
    'hm_order_id hm_order{…} share_code?:blank user_id?:id ~nickname?:blank …',
  ],
  'GET TRADE_HOST/assets/today_init': [
    'bare Access',
    '',
    'spot_init_assets:Usdt fund_init_assets:Usdt future_init_assets:Usdt deposit:Usdt withdraw:Usdt …',
  ],

  // Orders and records of one bot
  'GET TRADE_HOST/order/{id}/exchange_orders': [
    'bare Access',
    'pgno:count pgnm:count',
    `[${exchangeOrder} ${lastTrade} fee?:±Coin fee_coin?:blank fee_income_cost?:±Coin fee_income_coin?:blank …]`,
  ],
  'GET TRADE_HOST/orders/{id}/exchange_orders/': [
    'bare Access',
    'page_token?',
    `results?[${exchangeOrder} ${lastTrade} fee?:±Coin fee_coin?:blank fee_income_cost?:±Coin ` +
      'fee_income_coin?:blank …] next_page_token?:cursor previous_page_token?:cursor',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/open_exchange_orders/': [
    'Access',
    '',
    `[${exchangeOrder} last_trade_timestamp?:time tag?:blank …]`,
  ],
  'GET TRADE_HOST/orders/{type}/{id}/paired_exchange_orders/': [
    'Access',
    'page_token? limit?:count only_paired?:flag',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/closed_exchange_orders/': [
    'Access',
    'tag',
    `results[${exchangeOrder} exchange?:blank ${lastTrade} average?:Price fee?:±Coin fee_coin?:blank ` +
      'fee_in_quote?:±Quote fee_refund_in_quote?:±Quote ~tag?:blank ~trend?:blank] …',
  ],
  'GET TRADE_HOST/orders/smart_copy/{id}/rounds/': [
    'bare Access',
    'page_token?',
    'results[round:id base quote start_time:ms finish_time?:time status profit:±Quote nominal_leverage:Times ' +
      'alert_orders[hm_order_id base symbol create_time:time side:buy|sell alert_price:Price amount:Base ' +
      'traded_amount?:Base traded_cost?:Quote average_price?:Price fee?:±Coin fee_coin?:blank fee_in_quote?:±Quote ' +
      'trigger_source?:SIGNAL|PROFIT_STOP|LOSS_STOP|PARTIAL_PROFIT_STOP|MANUAL|NORMAL|LIQUIDATION|TAKEOVER|' +
      'INNERMERGE|CROSSMERGE …] …] next_page_token?:cursor',
  ],
  // base filters the rounds by coin. The path and most names are assumed.
  'GET TRADE_HOST/orders/martingale/{id}/rounds/': assumedRow(
    [],
    'page_token? base?',
    'results[round:id base status …] next_page_token?:cursor …',
  ),
  'GET TRADE_HOST/orders/{type}/{id}/rebalance_records/': [
    'bare Access',
    'page_token? status?',
    'results[rebalance_record_id:id create_time:time status type adjust_investment_amount?:±Quote ' +
      'adjust_investment_nominal_amount?:±Quote detail?[rebalance_record_id:id base side:BUY|SELL|buy|sell amount?:±Base ' +
      'average?:Price …] …] next_page_token?:cursor',
  ],
  'GET TRADE_HOST/orders/smart_rebalance/{id}/snapshots/': [
    'bare Access',
    '',
    '[snapshot_id:id create_time:time quote current_quote_amount:Quote portfolio[snapshot_id:id base ' +
      'percent:Fraction price:Price current_base_amount:Base is_deleted:toggle …] …]',
  ],
  // Interest of the loan. The sign has no meaning.
  'GET TRADE_HOST/orders/gridLoan/{id}/incomes/': assumedRow(
    'bare Access',
    'income_type__in?:blank page_token?',
    'results[timestamp:ms interest:±Coin coin …] next_page_token?:cursor …',
  ),
  // trend filters by one direction of a hedge grid. The name of this parameter is assumed.
  'GET TRADE_HOST/orders/{type}/{id}/incomes/': [
    'bare Access',
    'income_type__in?:blank page_token? trend?',
    'results[timestamp:time amount:±Coin coin … / timestamp:time interest:±Coin coin … / ' +
      '~create_time:time ~amount:±Coin ~coin ~apr?:±Ratio ~op_type? …] next_page_token?:cursor …',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/reinvest_list/': [
    'Access',
    'page_token? …',
    'results[~create_time:ms ~invest_amount:±Coin …] next_page_token?:cursor …',
  ],
  // interval is in seconds. A price_limit of 0 means that the limit was removed. The parameters for pages are assumed.
  'GET TRADE_HOST/orders/enhanced_aip/{id}/adjust_record_list/': [
    'Access',
    'limit?:count page_token?',
    'results[interval?:blank per_volume?:Quote price_limit?:Price create_time:ms …] next_page_token?:cursor …',
  ],
  // A plain list, or an object with results if the request has a limit.
  'GET TRADE_HOST/orders/{type}/{id}/adjust_record_list/': ['Access', 'limit?:count page_token?'],
  'GET TRADE_HOST/orders/{type}/{id}/history_chart/': [['Access', 'bare Access'], '', '[timestamp:ms …]'],
  'GET TRADE_HOST/orders/{aip|twap}/{id}/': ['Access', '', buyingPlan],
  'GET TRADE_HOST/orders/{type}/{id}/': [
    'Access',
    '',
    `${bot} exchange_open_orders_count?:figure placed_exchange_order_count?:figure …`,
  ],
  'POST TRADE_HOST/feedback/resources/': 'assumed',
  'POST TRADE_HOST/feedback/': [
    'bare Access',
    'resources:texts description hm_order_id contact_type contact',
  ],

  // Spot orders on other markets
  'POST TRADE_RPC_HOST/trades/fetch_markets': ['None', 'exchange', '[base quote …]'],
  'POST TRADE_RPC_HOST/trades/create_order': [
    spotKey,
    `type:market|market ${pair} symbol side:buy|sell amount:Base|null spending:Quote|null / ` +
      `type ${pair} symbol side:buy|sell price:Price amount:Base note:text|null`,
  ],
  'POST TRADE_RPC_HOST/trades/cancel_order': [spotKey, `${pair} symbol order_id side:buy|sell`],
  'POST TRADE_RPC_HOST/trades/fetch_open_orders': [
    spotKey,
    'exchange base? quote? symbol? orderId?:id limit?:count is_manual?:flag strategy_id?:id',
  ],
  'POST TRADE_RPC_HOST/broker/fill_fetch_record': [spotKey, 'exchange coin type start_time:time|0', '[…]'],
  'POST TRADE_RPC_HOST/broker/merge_balance': [spotKey, 'exchange'],
  'POST TRADE_RPC_HOST/futures/get_swap_fee': [spotKey, 'exchange', 'taker:Fraction …'],

  // Charts and listings
  'GET botTradeHost/kline/smart_trades_history': ['None', '…', '[timestamp:ms price:Price …]'],
  'GET lApi/symbol_pending_list': ['None', '', 'list?[base quote ~online_at:ms …] …'],
  'GET lApi/symbol_activity_list': ['None', 'base quote', 'activity_id:id list[banner?{…} popup?{…} …] …'],
  'GET lApi/symbol': ['None', 'base quote', '~base? ~quote? ~online_at?:ms …'],

  // tk is the access token. Each message is one bot, or its changed fields.
  'SOCKET TRADE_ORDERS/orders': ['None', 'tk exchange?', undefined, 'hm_order_id hm_order_type …'],
};
