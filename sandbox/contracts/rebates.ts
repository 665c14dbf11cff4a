// Describes requests and responses of the real services for rebates.

import type { Rows } from './row';

// Accepted tokens (`[]`: any), request and response by path: see row.ts. Nothing is checked for paths that no real server has
// confirmed yet (`assumed`). The notation of fields.ts, in short: `a?` can be missing, `~a` isn't confirmed yet, `a:x|y` is one of
// these values, `a:x|x` always x, `a:Price|` can be empty, `…` allows further fields.

const feeRates = 'maker_fee_rate:Fraction taker_fee_rate:Fraction …';
// The amounts are values of balances: spot, futures, and running bots ("invest"). "coin" rates apply to spot pairs, "leverage"
// rates to leveraged tokens.
const membership =
  'vip:id realtime_btc_amount:Coin realtime_usdt_amount:Usdt realtime_future_btc_amount:Coin ' +
  'realtime_future_usdt_amount:Usdt coin_fee_rate:Fraction leverage_fee_rate:Fraction futures_maker_fee_rate:Fraction ' +
  'futures_taker_fee_rate:Fraction coin_maker_fee_rate:Fraction coin_taker_fee_rate:Fraction leverage_maker_fee_rate:Fraction ' +
  'leverage_taker_fee_rate:Fraction invest_usdt_amount:Usdt …';
// Shares of the fee that invited users receive. "prep" stands for perpetual futures, "trelm" for the on-chain wallet.
const feeShares =
  'param_ratio?:Fraction| prep_param_ratio?:Fraction| trelm_param_ratio?:Fraction| prep_bot_param_ratio?:Fraction|';
// default is 1 for one of the codes, as number or text. Sums are in USDT.
const shareCode =
  `~share_code default?:toggle ~remark:blank ${feeShares} ~invite_count:count ~trade_count:count ~rebate_total:Usdt ` +
  '~create_time:ms ~client_order_id?';
const rebateType = 'PERPETUAL|SPOT|LEVERAGE_TOKEN|ARBITRAGE|DUAL|PERPETUAL_BOT';

// In the current sums, invite_deposit_count only contains users with a deposit in the last 7 days; invite_deposit_count_all has
// no such limit.
const sums =
  'rebate_total:Usdt spot_trade_total:Usdt prep_trade_total:Usdt prep_bot_trade_total?:Usdt ' +
  'invite_count:count invite_deposit_count:count invite_rebate_count:count';
// The server spells it level_ration.
const level = '{current_level_data{level_ration:Fraction trade_total:Usdt …}}';

export const rebates: Rows = {
  // vip is a number, or "mm" for market makers.
  'GET rebateHost/vip/': [['Access', 'bare Access'], '', membership],
  'GET rebateHost/vip/{levels|benefits}/': 'assumed',
  // rebate_level is the percentage of their friends' fees that users receive, or "pro" for the level above 30.
  'GET rebateHost/level/': [
    ['Access', 'bare Access'],
    '',
    'rebate_level?:0|10|20|25|30|pro current_level?{level:id invite_number?:figure …} next_level?{level:id invite_number?:figure …} current_invite_number?:figure …',
  ],
  // pair is written like BTC_USDT. pairs is repeated for each pair.
  'GET rebateHost/user_fee': ['Access', 'pair', feeRates],
  'GET rebateHost/user_fees': ['Access', 'pairs?:texts|text', `fee_rates[pair ${feeRates}] …`],
  'GET rebateHost/v2/velkor_link': ['Access', '', 'share_code …'],
  'POST rebateHost/v2/bind_inviter': 'assumed',
  'GET rebateHost/v2/my_inviter': [['Access', 'bare Access'], '', 'share_code?:blank user_id?:id …'],
  // Sums are in USDT. yesterday only contains that day.
  'GET rebateHost/v2/rebate_full': [
    'Access',
    '',
    `basic_info{current{${sums} invite_deposit_count_all:count} yesterday{${sums}}} ` +
      `rebate_level{user_tag spot${level} prep${level} prep_bot?${level} trelm${level}} ` +
      'max_cashback_rate{spot_rate:Fraction prep_rate:Fraction trelm_rate:Fraction} …',
  ],
  // Values in USDT at the time of payment.
  'GET rebateHost/v2/rebate_stat': [
    'Access',
    '',
    `rebate_stat{~total:Usdt ~yesterday:Usdt ~kinds[~rebate_type:${rebateType} ~total:Usdt ~yesterday:Usdt]}`,
  ],
  // The oldest day first, with values in USDT. Days (UTC) and types without rebates are missing.
  'GET rebateHost/v2/rebate_history': [
    'Access',
    'start_time:date end_time:date',
    `list?[~date:date ~total:Usdt ~kinds[~rebate_type:${rebateType} ~value:Coin]] …`,
  ],
  'GET rebateHost/v2/invite_link_list': [
    'Access',
    '',
    'list?[~share_code ~remark:blank ~invite_count:count ~rebate_total:Usdt …] …',
  ],
  // total includes all pages. page starts with 1. Names are masked.
  'GET rebateHost/v2/invite_user_list': [
    'Access',
    'page:count page_size:count',
    'list?[~user_id ~nickname:blank ~share_code ~register_time:ms ~has_deposited:flag ~has_traded:flag ' +
      '~rebate_total:Usdt …] total:count …',
  ],
  'GET rebateHost/v2/share_code_list': ['Access', '', `list?[${shareCode} …] …`],
  'POST rebateHost/v2/create_share_code': [
    'Access',
    `${feeShares} remark:blank default?:1|1 client_order_id?:ownId`,
    shareCode,
  ],
  // Missing fields keep their value.
  'POST rebateHost/v2/share_code_operation': [
    'Access',
    `share_code ${feeShares} remark?:blank default?:1|1`,
    shareCode,
  ],
  // Empty for users without an inviter.
  'GET rebateHost/v2/bound_share_code_info': [
    'Access',
    '',
    `~share_code? ~user_id? ~nickname?:blank ${feeShares} …`,
  ],
  // Rebates are paid for other users' fees, cashbacks for the user's own ones, in the coin of the fee.
  'GET rebateHost/v2/commission/rebates': [
    'Access',
    'commission_type:rebate|cashback next_page_token? limit:count',
    `rebates?[~rebate_id ~coin ~value:Coin ~rebate_type:${rebateType} ~timestamp:ms …] next_page_token?:cursor …`,
  ],
  'POST rebateHost/v2/kol/benefit/transaction': ['Access', 'start_time:ms end_time:ms page_size:count …'],

  // The first number only has users whom the user invited, the second one also those whom they invited, and so on.
  'GET brokerApiHost/commission/statistics/users/': [
    'Access',
    '',
    'child_node_count:figure total_node_count:figure …',
  ],
  'GET brokerApiHost/commission/rebates/': [
    'Access',
    'limit:500|500',
    `[coin timestamp:ms value:Coin rebate_type:${rebateType} …]`,
  ],
  // The value of the first entry is the total in USDT.
  'GET brokerApiHost/commission/': ['Access', 'from?:ms', '[value:Coin …]'],
};
