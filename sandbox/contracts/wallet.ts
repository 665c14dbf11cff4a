// Describes requests and responses of the real wallet services.

import { assumedRow, type Rows } from './row';

// Accepted tokens (`[]`: any or none), request and response by path: see row.ts. The notation of fields.ts, in short: `a?` can be
// missing, `~a` isn't confirmed by a real server yet, `a:x|y` is one of these values, `a:x|x` always x, `a:Price|` can be empty,
// and `a:±Price` can be negative. "…" allows further fields, and "/" separates alternative forms of a record. Rows that are only
// 'assumed' are not checked, those by `assumedRow` are.

/** A field with only one value. The notation needs the "|" to tell a value from a type. */
const always = (text: string) => `${text}|${text}`;

// A toggle is a flag that can also be 0, 1 or a text. A missing precision is unknown, not 0.
const coinRow =
  'name code display_name?:blank full_name?:blank protocol fee:Coin limits?{…} precision?:figure tx_type:blank ' +
  'no_reserve?:toggle maintain?:toggle trade_confirmation:count has_tag?:toggle deposit:flag withdraw:toggle contract_address?:blank ~tplusn_days?:count ' +
  'wallet_type:id';
/** A payment by the exchange, such as a prize. */
const payment =
  'request_id:id move_tag:id move_status:id sub_account_id:id time:time direction coin amount?:Coin';
/** A deposit or withdrawal. The app shows the server's reason instead of its own text, if there is one. */
const movement =
  'id:id txid?:blank currency timestamp:time type amount:Coin fee?{cost:Coin …} address?:blank tag?:blank status ' +
  'internal?:toggle confirmations?:figure reason?:blank ~client_order_id?:ownId …';
const frozen = 'id:id coin amount:Coin state:number reason_type?:number reason?:blank';

// Balances by type. snar_low is the group of meme coins. If has_more is true, the list is the first page.
const coinBalance =
  'coin assets:±Coin debts:±Coin unrealized_pnl?:±Coin free:±Coin frozen:Coin frozen_by_order:Coin ' +
  'frozen_by_moveout:Coin frozen_by_coinout:Coin …';
const groupFields = `title:blank has_more:flag ~next_page_token?:cursor count:count total_in_usdt:±Usdt`;
const group =
  `type:spot|snar_low ${groupFields} timestamp?:time list[${coinBalance}] … / ` +
  'type:copy_trade|trading_bot|staking|lending|shark_fin|position|futures_lite|arbitrage|bonus_funds|velkor_card|' +
  `spot_lite|master_card list[~hm_order_id?:id ~hm_order_type? …] ${groupFields} …`;

const journalQuery = 'limit?:count page_token? …';
const journalPage = 'list?[…] page_token?:blank …';

const withdrawal =
  'txn_id bzdata exchange code amount:Coin google_code:blank note:blank client_order_id?:ownId …';

export const wallet: Rows = {
  // bzdata is device data for risk checks. Requests with it also have a device signature (X-Signature).
  'POST walletApiHost/generate_mfa_params/?ts:ms': [
    'Access',
    'usage biz_params{…} biometric_key?:blank device_info?{…} ext:|other bzdata',
    'txn_id verify_items?[step:count items[verify_type …] …] type?:asTold …',
  ],
  // To an address, or to another user of the exchange (uid).
  'POST walletApiHost/withdraw/?ts:ms': [
    'AccessAndSpot',
    `address tag:blank ${withdrawal} / uid ${withdrawal}`,
  ],
  'DELETE walletApiHost/withdraw/{id}/': ['Spot', ''],
  'GET walletApiHost/quota_rules/': ['Access', 'site version?:count direction?'],
  'GET walletApiHost/used_quota/': ['Access', ''],
  'POST walletApiHost/modify_user_whitelist_status/': ['Access', 'modify_status:flag bzdata …'],
  'POST walletApiHost/{add_address|modify_address_status}/': ['Access', 'bzdata …'],
  'POST walletApiHost/{get_coins|get_coins_v2}': ['None', 'exchange', `[${coinRow} …]`],
  // The case of currency can differ from code: usdt for USDT.
  'GET walletApiHost/deposit_address/': [
    'Spot',
    'code exchange',
    'address currency tag?:blank ~is_new?:flag …',
  ],
  // Without the deposits that are still held back. The rest can be traded.
  'GET walletApiHost/withdrawable/': assumedRow('Spot', 'coin exchange', 'amount:Coin'),
  'GET walletApiHost/transactions/': [
    'Spot',
    `exchange code:blank tx_type:DEPOSIT|WITHDRAW start_time:count end_time?:time version:${always('v2')}`,
    `~transactions[${movement}]`,
  ],
  'GET walletApiHost/move_records/': ['Spot', 'coin:blank exchange', `[${payment} …]`],
  // end_time is the timestamp of the last record on the previous page.
  'GET walletApiHost/transfer_records/': [
    'AccessAndSpot',
    'limit:count end_time?:time …',
    'records?[status:COMPLETED|PROCESSING|FAILED timestamp:time ~transfer_id?:id ~direction:bot-trader|trader-bot ~coin ' +
      '~amount:Coin …] …',
  ],
  'GET walletApiHost/fbo/alchemypay/exchange-rate/': ['Spot', '', 'exchange_rate:figure …'],
  'POST walletApiHost/fbo/alchemypay/banks/': ['Spot', ''],
  'GET walletApiHost/fbo/alchemypay/deposits/': ['Spot', '', 'records?[…] …'],
  'POST walletApiHost/fbo/alchemypay/deposits/': [
    'Spot',
    'fiat_amount:Coin fiat_coin force:flag client_order_id?:ownId',
  ],
  // Only the paths of alchemypay are certain. Those of other providers are assumed to be similar.
  'GET walletApiHost/fbo/{id}/{exchange-rate|deposits}/': 'assumed',
  'POST walletApiHost/fbo/{id}/{banks|deposits}/': 'assumed',
  'POST walletApiHost/{generate_passkey_mfa_params|get_captcha_data|verify_captcha|verify_mfa_step}/':
    'assumed',
  'GET walletApiHost/{remain_quotas|address_book|user_deposit_address}/': 'assumed',
  'POST walletApiHost/delete_address/': 'assumed',
  'GET walletApiHost/travel_rule/{state|threshold|name|exchanges}/': 'assumed',
  'POST walletApiHost/travel_rule/{name|check}/': 'assumed',

  'GET balanceApiHost/balances_full/': ['FullToken', ''],
  'POST balanceApiHost/transfer/': [
    'Access',
    'amount:Coin client_transfer_id:id32 coin direction:bot-trader|trader-bot',
  ],
  'GET balanceApiHost/transfer/record/': [
    'Access',
    'market apiKey type_group:deposit|kol_subscribe|trial_fund',
    'list?[…] …',
  ],
  'GET balanceApiHost/trial_fund/': [
    'AccessAndSpot',
    '',
    'strategies?[coin init_balance:Coin used:Coin balance{strategy_id} …] …',
  ],
  'GET balanceApiHost/application/': ['Access', 'module_tag', 'status …'],
  'GET balanceApiHost/export_transaction/record/': ['Access', ''],
  'POST balanceApiHost/export_transaction/apply/?client_order_id?:ownId': ['Access', '…'],
  'GET balanceApiHost/balances_stat/': 'assumed',

  // circuit_breaker_tag lists accounts that are missing in the response. change_24h_in_usd and change_24h_in_btc in prices are
  // fractions: 0.05 means 5%.
  'GET balanceApiHostV2/balances_full': [
    'FullToken',
    '~app_lang? ~merge_order_group?:flag',
    `total_in_usdt:±Usdt total_in_btc:±Coin circuit_breaker_tag?:texts prices{…} ` +
      `bot_account{total_in_usdt:±Usdt detail[${group}] …} trader_account?{…} extract_balances?[…] …`,
  ],
  // One page of a group. The first page has the token "0".
  'GET balanceApiHostV2/balances_full/detail': assumedRow(
    'FullToken',
    'app_lang type page_token merge_order_group?:flag',
    group,
  ),
  'GET balanceApiHostV2/balances_full/{coins|history}': 'assumed',
  'GET balanceApiHostV2/coin/journal': ['AccessAndSpot', journalQuery, journalPage],
  'GET balanceApiHostV2/coin/journal/change_list': ['AccessAndSpot', journalQuery, journalPage],
  'GET balanceApiHostV2/coin/journal/change_status': [
    'AccessAndSpot',
    'coin',
    'status?:|init|prepare|success|failed …',
  ],
  'POST balanceApiHostV2/coin/journal/change': ['AccessAndSpot', '…'],
  'GET balanceApiHostV2/coin/journal/{overview|overviews}': 'assumed',
  // Conversions, which are orders of the spot market.
  'GET balanceApiHostV2/convert/records': assumedRow(
    [],
    'limit?:count page_token?:blank',
    'list?[base_coin quote_coin side:buy|sell base_amount:Base quote_amount:Quote …] …',
  ),
  'GET balanceApiHostV2/convert/small_balances': 'assumed',
  'POST balanceApiHostV2/convert/small_balances': 'assumed',
  'GET balanceApiHostV2/frozen/list': ['FullToken', '…', `records[${frozen} …] …`],
  'GET balanceApiHostV2/frozen/{detail|questionnaire}': ['FullToken', 'id:id'],
  'POST balanceApiHostV2/frozen/questionnaire/submit': [
    'FullToken',
    'id:id answers{…} client_order_id?:ownId',
  ],
  'GET balanceApiHostV2/bot_customizations': ['Access', 'hm_order_type …', 'bot_config_future_grid?{…} …'],
  'POST balanceApiHostV2/bot_customizations': 'assumed',

  'GET fiatUnionHost/market/channels/bank': ['None', '', '[…]'],
  'GET fiatUnionHost/market/channels/maintenance': 'assumed',
  'GET fiatUnionHost/{bank/information|ach/application}': 'assumed',
  'POST fiatUnionHost/{bank/information|ach/application}': 'assumed',
  'GET fiatUnionHost/card/{fiats|price|config|limits|fee|address|list|orders}': 'assumed',
  'GET fiatUnionHost/card/orders/{id}': 'assumed',
  'POST fiatUnionHost/card/{address|order_check|bind|delete|orders}': 'assumed',
  // Pages of the bank and the card provider, which the sandbox provides itself.
  'GET fiatUnionHost/{card/page|bank}': 'assumed',
  'POST fiatUnionHost/{card/page|bank}': 'assumed',
  'POST manageApiHost/api_key/': [
    ['Access', 'bare Access'],
    `market:${always('bot')}`,
    'exchange?:blank key_id?:id …',
  ],
};
