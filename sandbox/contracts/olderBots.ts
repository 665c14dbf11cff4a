import type { Proof, Rows } from './row';

/** Signed with the spot key; which token travels along is settled nowhere. */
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
  'hm_order_id hm_order_type hm_order_data:any user_id:any base:blank quote exchange?:blank status ' +
  'create_time:ms close_time?:any';
/** What buys, or sells, again and again: when it last did so is told in seconds, unlike the times of its orders. */
export const buyingPlan =
  'hm_order_type:aip|twap hm_order_id hm_order_data:any create_time:ms lastTradeTimestamp?:seconds ' +
  'last_trade_timestamp?:seconds …';
/** What every spot grid begins with. The two investments are "0" where there is none, slippage is a fraction: 0.005 is 0.5 %. */
export const newGrid =
  'base quote type top:decimal bottom:decimal row:number grid_type:arithmetic|geometric earn_coin? ' +
  'trend?:long|short|no_trend base_total_investment?:decimal quote_total_investment?:decimal slippage?:share …';
const botPage = `results[${bot} …] next_page_token?:any`;
const pair = 'exchange base quote';

const choices =
  'convert_into_earn_coin?:flag close_sell_model?:TO_USDT|TO_QUOTE|NOT_SELL close_slippage?:any close_note?';
const closing = `hm_order_id ${choices}`;

/** Null stands for each empty value, so that only what is never empty has a kind. */
const grid =
  `hm_order_type ${pair} base_total_investment:any quote_total_investment:any top:any bottom:any row:any ` +
  'earn_coin trend grid_type loss_stop:any profit_stop:any precision:any limits:any leverage:any ' +
  'per_volume:any open_price:any condition:any condition_direction:any fee_rate:any';
const holdings =
  'market base quote got_base_amount:decimal got_quote_amount:decimal per_volume?:any precision:any limits:any';
const proposal = 'base quote picked:any annualized:any';

const transfer = 'type:profit|margin|investment|invest direction:in|out coin amount:decimal';
// create_time is in milliseconds, as a number or a text
const transfers =
  'results?[transfer_id:any status error?:any create_time:any amount:any coin …] next_page_token?:any';

const placed =
  'exchange_order_id type base quote symbol timestamp:any status side:buy|sell price:any amount:any ' +
  'filled?:any cost?:any';
// In milliseconds; null before the first trade
const lastTrade = 'lastTradeTimestamp:ms|null';
const moving =
  'moving_indicator_type?:any moving_indicator_interval?:any moving_indicator_param?:any ' +
  'moving_trailing_up_param?:any';

export const olderBots: Rows = {
  // Starting and ending
  'POST TRADE_HOST/orders/stop_limit_pro/': ['Access signed', '…'],
  'POST TRADE_HOST/orders/{gridV3|gridV4}/': ['bare Access', newGrid, 'status:any hm_order_id? …'],
  // The stops are named as for a running bot; the rest of the names was chosen here. safety_orders counts the rows of a table
  'POST TRADE_HOST/orders/martingale/': [
    'bare Access',
    'type sub_type?:normal|smart_trade quote base_list?:any coins[base ~price_scale_type price_scale_param:any ' +
      '~safety_orders:count …] ~max_active_coins?:count total_invest:decimal stop_loss_percentage?:decimal|null ' +
      'unrealized_stop_loss_percentage?:decimal|null copy_type? copy_from? copy_bot_order_id? source? note?:blank',
    'status:any hm_order_id? …',
  ],
  'POST TRADE_HOST/orders/{type}/': ['bare Access', '…', 'status:any hm_order_id? …'],
  // It has no body: the app's own id travels in the address.
  'POST TRADE_HOST/orders/stop_limit_pro/{id}/cancel/?client_order_id?:ownId': ['Access signed', ''],
  // portfolio names the coins that are sold; close_sell_model means nothing here
  'POST TRADE_HOST/orders/smart_rebalance/{id}/cancel/': [
    'Access',
    'hm_order_id convert_into_earn_coin:flag portfolio?[base close_slippage?:decimal] close_note?',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/cancel/': ['Access', closing],
  'POST TRADE_HOST/order/cancel': ['Access', closing],
  'POST TRADE_HOST/order/cancel_all': ['bare Access', '…'],
  'POST TRADE_HOST/orders/{type}/check/': 'chosen',
  'POST TRADE_HOST/order/{recover|take_profit}': ['bare Access', 'hm_order_id'],

  // Money into and out of a running bot
  'POST TRADE_HOST/orders/smart_rebalance/{id}/transfer/': [
    ['bare Access', 'Access'],
    // allocate_out releases small leftovers: the coin is "_", and there is no amount
    'type:allocate_out|profit|margin|investment|invest direction:in|out coin amount?:decimal',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/transfer/': ['Access', transfer, 'transfer_id:any …'],
  'GET TRADE_HOST/orders/{type}/{id}/{transfer|transfer_history}/': [
    'Access',
    'type? page_token?',
    transfers,
  ],
  'GET TRADE_HOST/orders/{type}/{id}/idle_funds/': ['Access', ''],
  'POST TRADE_HOST/orders/{type}/{id}/adjust_params/': [
    'Access',
    // quote_invest is what is added, not the new total: "0" changes the range alone
    'top:limit bottom:limit row:any quote_invest:decimal type',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/profit_auto_reinvest/': ['Access', '…'],
  'POST TRADE_HOST/order/{type}/min_overweight': ['None', grid, 'min_investment?:any …'],

  // What a running bot does next
  'POST TRADE_HOST/orders/{type}/{id}/{pause|resume}/': ['Access', ''],
  'POST TRADE_HOST/orders/{type}/{id}/interrupt/': ['bare Access', ''],
  // Which request changes the stops of a running smart rebalance is settled nowhere: here it is this one
  'POST TRADE_HOST/orders/{type}/{id}/trigger_price/': [
    'Access',
    '[type price:any direction?:number stop_high_price?:decimal stop_delay?:any stop_type? ' +
      'loss_stop_sell_model? profit_stop_sell_model?]',
  ],
  // an empty body turns the moving grid off
  'POST TRADE_HOST/orders/{type}/{id}/moving_grid_option/': ['Access', moving, `${moving} …`],
  'POST TRADE_HOST/orders/martingale/{id}/stop_scaling_price/': [
    'bare Access',
    // "0" clears a limit
    'base stop_scaling_price?:decimal stop_scaling_price_bottom?:decimal',
  ],
  'POST TRADE_HOST/orders/martingale/{id}/update_stop_percentage/': [
    'bare Access',
    // fractions, losses below zero: -0.2 stops at a loss of 20 %; null clears a limit
    'stop_profit_percentage?:any stop_loss_percentage?:any unrealized_stop_loss_percentage?:any',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/update_portfolio/': [
    'bare Access',
    // percent is a fraction: 0.25 is 25 %
    'portfolio[base percent:any isDeleted?:any] allocate_out:flag',
  ],
  'POST TRADE_HOST/orders/{type}/{id}/update_rebalance_param/': [
    'bare Access',
    // a threshold is a fraction (0.01 is 1 %), a momentum the text of its JSON
    'rebalance_enabled:flag rebalance_trigger_type? rebalance_param?',
  ],
  'PATCH TRADE_HOST/orders/cm_fsa/{id}/': ['Access', 'auto_settlement:flag'],
  // interval is in seconds
  'POST TRADE_HOST/orders/enhanced_aip/{id}/adjust_param/': [
    'Access',
    'base interval?:any per_volume?:any price_limit?:any',
  ],
  'POST TRADE_HOST/order/update_grid_fee_rate': [
    'bare Access',
    'hm_order_id set_to_exchange:any fee_rate:any',
  ],
  'POST TRADE_HOST/orders/{id}/note/': ['Access', 'note:blank'],
  'POST TRADE_HOST/orders/{type}/{id}/customize_name/': ['Access', 'customize_name'],
  'POST TRADE_HOST/orders/{type}/{id}/rename/': ['bare Access', 'user_order_name', 'user_order_name …'],

  // Before a bot is created
  'POST TRADE_HOST/order/grid_pro/verify_order': [
    'None',
    grid,
    'result:any reason?:any min_base_investment?:any min_quote_investment?:any …',
  ],
  'POST TRADE_HOST/order/check_grid_balance_enough': [
    'None',
    `${holdings} top:decimal bottom:decimal row_cnt:decimal volume_reset?:any check_price?:any units?:any`,
    'need_base:any need_quote:any real_need_base:any real_need_quote:any …',
  ],
  'POST TRADE_HOST/order/get_per_vol_by_use_percent': [
    'None',
    // balance_percent is a fraction: 0.95 is 95 %
    `${holdings} top:any bottom:any row_cnt:any balance_percent:any`,
    'per_volume:any …',
  ],
  'POST TRADE_HOST/order/check_strategy_ig_balance_enough_v2': ['None', '…'],
  'POST TRADE_HOST/order/get-trade-limit': [
    'None',
    'min_price:decimal max_price:decimal precision:any limits:any',
    'amount:any cost:any …',
  ],
  'POST TRADE_HOST/order/get_aip_limits': ['None', `${pair} market_info:any`],
  'GET TRADE_HOST/orders/{type}/max_per_volume/': [
    'Access',
    'top:decimal bottom:decimal row:count base_amount?:decimal quote_amount?:decimal …',
    'per_volume:any …',
  ],
  // use can only be "grid"
  'POST TRADE_HOST/order/{ask_trade_permission|query_trade_permission}': ['bare Access', 'use:grid|grid'],
  'POST TRADE_HOST/order/query_grid_fee_rate': ['bare Access', 'exchange', 'fee_rate:any …'],
  'GET TRADE_HOST/order/funding_rate': ['bare Access', pair],
  'GET TRADE_HOST/orders/{funding_fee_rates|coin_margined_funding_fee_rates}/': ['None', '', '[…]'],

  // Proposals
  'POST TRADE_HOST/ai/{aip_back_test|unlimited_strategy}': ['None', pair],
  'POST TRADE_HOST/ai/most_volume': ['None', 'exchange', `[${proposal} volatility?:any …]`],
  // exchange holds several markets, with "," between them
  'POST TRADE_HOST/ai/{batch_most_volume|stable_follow_square|mainstream_follow_square}': [
    'None',
    'exchange',
    `[exchange ${proposal} volatility?:any …]`,
  ],
  'POST TRADE_HOST/ai/get_pairs': ['None', 'exchange'],
  'POST TRADE_HOST/ai/get_strategy': ['None', 'exchange', `[${proposal} volume_to?:any …]`],
  // pair is in lower case: btc_usdt
  'GET TRADE_HOST/order/grid_pro/bearish_ratio': ['None', 'pair'],
  'GET TRADE_HOST/indicator/hv/rank/': ['None', 'exchange? …', 'list?[rank:any base quote value:any …] …'],
  'GET TRADE_HOST/order/statistic/bots': ['None', ''],
  // one of exchange, base and quote at most
  'GET TRADE_HOST/pool/bots': ['None', 'hm_order_type:blank exchange? base? quote?'],
  'GET TRADE_HOST/pool/my_bots': ['bare Access', 'hm_order_type exchange? base? quote?'],
  'POST TRADE_HOST/pool/copy_bot': ['bare Access', 'bot_id:any'],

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
    'total_profit:any total_currencies:any profit_data:any …',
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
  // share_code is the code by which the sharer invites, user_id the sharer. What the sharer takes of a copy's profit is
  // share_ratio in its hm_order_data, a fraction.
  'GET TRADE_HOST/orders/order_share/{id}': [
    'None',
    '',
    'hm_order_id hm_order:any share_code user_id nickname?:blank …',
  ],
  'GET TRADE_HOST/assets/today_init': [
    'bare Access',
    '',
    'spot_init_assets:decimal fund_init_assets:decimal future_init_assets:decimal deposit:decimal ' +
      'withdraw:decimal …',
  ],

  // Orders and records of one bot
  'GET TRADE_HOST/order/{id}/exchange_orders': [
    'bare Access',
    'pgno:count pgnm:count',
    `[${placed} ${lastTrade} fee?:any fee_coin?:any fee_income_cost?:any fee_income_coin?:any …]`,
  ],
  'GET TRADE_HOST/orders/{id}/exchange_orders/': [
    'bare Access',
    'page_token?',
    `results?[${placed} ${lastTrade} fee?:any fee_coin?:any fee_income_cost?:any ` +
      'fee_income_coin?:any …] next_page_token?:any previous_page_token?:any',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/open_exchange_orders/': [
    'Access',
    '',
    `[${placed} last_trade_timestamp?:any tag?:any …]`,
  ],
  'GET TRADE_HOST/orders/{type}/{id}/paired_exchange_orders/': [
    'Access',
    'page_token? limit?:count only_paired?:flag',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/closed_exchange_orders/': [
    'Access',
    'tag',
    `results[${placed} exchange?:any ${lastTrade} average?:any fee?:any fee_coin?:any ` +
      'fee_in_quote?:any fee_refund_in_quote?:any] …',
  ],
  'GET TRADE_HOST/orders/smart_copy/{id}/rounds/': [
    'bare Access',
    'page_token?',
    'results[round:any base quote start_time:ms finish_time?:any status profit:any nominal_leverage:any ' +
      'alert_orders[hm_order_id base symbol create_time:any side:buy|sell alert_price:any amount:any ' +
      'traded_amount?:any traded_cost?:any average_price?:any fee?:any fee_coin?:any fee_in_quote?:any ' +
      'trigger_source?:SIGNAL|PROFIT_STOP|LOSS_STOP|PARTIAL_PROFIT_STOP|MANUAL|NORMAL|LIQUIDATION|TAKEOVER|' +
      'INNERMERGE|CROSSMERGE …] …] next_page_token?:any',
  ],
  // base asks for the rounds of one coin. The address and most names were chosen here
  'GET TRADE_HOST/orders/martingale/{id}/rounds/': [
    [],
    'page_token? base?',
    'results[round:any base status …] next_page_token?:any …',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/rebalance_records/': [
    'bare Access',
    'page_token? status?',
    'results[rebalance_record_id:any create_time:any status:any type:any adjust_investment_amount?:any ' +
      'adjust_investment_nominal_amount?:any detail?[rebalance_record_id:any base side:any amount?:any ' +
      'average?:any …] …] next_page_token?:any',
  ],
  'GET TRADE_HOST/orders/smart_rebalance/{id}/snapshots/': [
    'bare Access',
    '',
    '[snapshot_id:any create_time:any quote current_quote_amount:any portfolio[snapshot_id:any base ' +
      'percent:any price:any current_base_amount:any is_deleted:any …] …]',
  ],
  // What a loan has cost, whatever its sign; the address was chosen here
  'GET TRADE_HOST/orders/gridLoan/{id}/incomes/': [
    'bare Access',
    'income_type__in?:blank page_token?',
    'results[timestamp:ms interest:decimal coin …] next_page_token?:any …',
  ],
  // trend names one grid of a hedge: users read their incomes one by one, but how these are asked for is settled nowhere
  'GET TRADE_HOST/orders/{type}/{id}/incomes/': [
    'bare Access',
    'income_type__in?:blank page_token? trend?',
    'results[…] next_page_token?:any …',
  ],
  'GET TRADE_HOST/orders/{type}/{id}/reinvest_list/': [
    'Access',
    'page_token? …',
    'results[…] next_page_token?:any …',
  ],
  // interval is in seconds; a price_limit of 0 says that the limit was taken away. How its pages go is settled nowhere
  'GET TRADE_HOST/orders/enhanced_aip/{id}/adjust_record_list/': [
    'Access',
    'limit?:count page_token?',
    'results[interval?:any per_volume?:any price_limit?:any create_time:ms …] next_page_token?:any …',
  ],
  // a bare list, or pages of results where a limit is asked for
  'GET TRADE_HOST/orders/{type}/{id}/adjust_record_list/': ['Access', 'limit?:count page_token?'],
  'GET TRADE_HOST/orders/{type}/{id}/history_chart/': [['Access', 'bare Access'], '', '[timestamp:ms …]'],
  'GET TRADE_HOST/orders/{aip|twap}/{id}/': ['Access', '', buyingPlan],
  'GET TRADE_HOST/orders/{type}/{id}/': [
    'Access',
    '',
    `${bot} exchange_open_orders_count?:any placed_exchange_order_count?:any …`,
  ],
  'POST TRADE_HOST/feedback/resources/': 'chosen',
  'POST TRADE_HOST/feedback/': [
    'bare Access',
    'resources:any description hm_order_id contact_type:any contact',
  ],

  // Spot orders on other markets
  'POST TRADE_RPC_HOST/trades/fetch_markets': ['None', 'exchange', '[base quote …]'],
  'POST TRADE_RPC_HOST/trades/create_order': [
    spotKey,
    `${pair} symbol type side:buy|sell amount:any price?:decimal spending?:any note?:any`,
  ],
  'POST TRADE_RPC_HOST/trades/cancel_order': [spotKey, `${pair} symbol order_id side:buy|sell`],
  'POST TRADE_RPC_HOST/trades/fetch_open_orders': [
    spotKey,
    'exchange base? quote? symbol? orderId?:any limit?:any is_manual?:any strategy_id?:any',
  ],
  'POST TRADE_RPC_HOST/broker/fill_fetch_record': [spotKey, 'exchange coin type start_time:any', '[…]'],
  'POST TRADE_RPC_HOST/broker/merge_balance': [spotKey, 'exchange'],
  'POST TRADE_RPC_HOST/futures/get_swap_fee': [spotKey, 'exchange', 'taker:any …'],

  // Charts and listings
  'GET botTradeHost/kline/smart_trades_history': ['None', '…', '[timestamp:ms price:decimal …]'],
  'GET lApi/symbol_pending_list': ['None', '', 'list?[base quote …] …'],
  'GET lApi/symbol_activity_list': ['None', 'base quote', 'activity_id:any list[banner?:any popup?:any …] …'],
  'GET lApi/symbol': ['None', 'base quote'],

  // The access token is tk; each frame is one bot
  'SOCKET TRADE_ORDERS/orders': ['None', 'tk exchange?', `${bot} …`],
};
