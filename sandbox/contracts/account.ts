// Describes requests and responses of the real account services.

import { assumedRow, type Rows } from './row';

// Accepted tokens (`[]`: any, "bare": without "Bearer "), request and response by path: see row.ts. What no real server has
// confirmed yet is marked: `assumed` paths accept everything, an `assumedRow` is checked like any other. The notation of fields.ts,
// in short: `a?` can be missing, `~a` isn't confirmed yet, `a:x|y` is one of these values, `a:x|x` always x, and `a:Price|` can be
// empty. "…" allows further fields.

/**
 * Sign-in takes several steps: the first request opens a session, later ones contain its session_id and the fields that the last
 * step required. The password itself is never sent: srp_A and client_M prove it (SRP), password_secret sets a new one. bzdata
 * belongs to the header X-Signature.
 */
const stepRequest = 'version? session_id? lang? client_M? password_secret? key_ver?:id device_id? …';
/** After the last step, `data` can contain access_token and refresh_token, each with token and expire_at. */
const stepResponse = 'session_id? done:flag data?{…} require?:texts …';

// The field names of decimals and limits are assumed.
const pairRules =
  '~price_precision?:count ~amount_precision?:count ~cost_precision?:count ~limits?{…} tags?:texts';
const spotPairs = `[symbol base? quote? display_name? off_at?:ms online_at?:time ${pairRules} …]`;
const pairStates = '[symbol state:count stock_state?:count …]';
const swapLimits =
  'symbol askMaxPer?:Fraction bidMaxPer?:Fraction askSpreadPer?:Fraction bidSpreadPer?:Fraction ' +
  'askMinAva?:Quote askMaxAva?:Quote bidMinAva?:Base bidMaxAva?:Base …';
const dualFiles =
  'buy_the_dip_base.json|buy_the_dip_pro1.json|covered_gain_base.json|covered_gain_pro1.json|' +
  'dual_buy_sell_config_v2.json|dual_buy_sell_bb_config.json';

export const account: Rows = {
  'POST accountServiceHost/account/login_v3?ts': [
    'None',
    'account? keep_login_state?:flag enable_passkey?:flag passkey_support?:flag biometric_key_md5?:blank ' +
      `srp_A?:blank bzdata?:blank ${stepRequest}`,
    stepResponse,
  ],
  'POST accountServiceHost/account/register_v2?ts': [
    'None',
    `account? account_type?:phone_number|email bzdata?:blank ${stepRequest}`,
    stepResponse,
  ],
  'POST accountServiceHost/third_account/{auth|bind|register}?ts': [
    'None',
    `srp_A? ${stepRequest}`,
    stepResponse,
  ],
  'POST accountServiceHost/account/request_reset_otp_v2?ts': [
    'None',
    `action? account? srp_A? bzdata?:blank ${stepRequest}`,
    stepResponse,
  ],
  // The token is only in the body, not in a header.
  'POST accountServiceHost/account/change_password?ts': [
    'None',
    `srp_A? access_token? ${stepRequest}`,
    stepResponse,
  ],
  'POST accountServiceHost/otp/unbind?ts': ['Access', 'version bzdata …', stepResponse],
  'POST accountServiceHost/account/{logout|logout_all}?ts': ['Access', 'version …', stepResponse],

  'POST accountServiceHost/account/{user_info|trading_tokens|refresh_token}': 'assumed',
  // Ends the sign-in whose refresh token has signed the order. Needs no access token.
  'POST accountServiceHost/account/end_sign_in': 'assumed',
  'POST accountServiceHost/account/{signed_devices|revoke_signed_device}': 'assumed',
  'POST accountServiceHost/account/{account_bind|forget_password_v2|reset_security_account}': 'assumed',
  'POST accountServiceHost/account/{bind|unbind}_biometric_keys': 'assumed',
  'POST accountServiceHost/account/{bound_biometric_keys|recaptcha_assessment}': 'assumed',
  'POST accountServiceHost/account/{passkey_list|bind_passkey|unbind_passkey|rename_passkey}': 'assumed',
  'POST accountServiceHost/account/{get|set}_anti_phishing_code': 'assumed',
  'POST accountServiceHost/{otp/bind_v2|otp/bind_v3|third_account/verify_v2}': 'assumed',
  'POST accountServiceHost/user/{update_nickname|update_avatar|kyc_unbind_apply}': 'assumed',
  // Results from the pages of the identity service.
  'POST accountServiceHost/{user/sandbox_identity_result|mfa/txn/v1/sandbox_face_result}': 'assumed',
  'POST accountHost/mfa/txn/v1/send_hyperlink': 'assumed',
  'GET accountHost/user/app_white_lists': 'assumed',

  // With X-Signature. A token from a verification step can replace the access token.
  'POST accountServiceHost/account/send_verification_code': [
    'bare Access',
    'action language code_types:texts bzdata',
    'sms_code_id?:id voice_code_id?:id email_code_id?:id …',
  ],
  'POST accountHost/mfa/txn/v1/send_verify_code?ts': [
    'Access',
    'type usage lang is_resend:flag txn_id? bzdata',
    'code_id:id …',
  ],
  'POST accountHost/otp/query?ts': [
    ['None', 'Access', 'bare Access'],
    'access_token',
    'type?:blank data?{…} …',
  ],
  'GET accountHost/user/get_kyc_info_v3': [
    ['Access', 'bare Access'],
    '',
    'kycLevel:0|1|2 userLevel:count OnlyKyc2:flag kycInfo{levelInfo?[level:count …] …} …',
  ],
  'POST accountServiceHost/user/save_kyc_info_v2': ['bare Access', '…'],
  'GET accountServiceHost/user/get_sumsub_token_v2': ['bare Access', 'userId kyc_region?'],
  'GET accountServiceHost/user/get_resetotp_sumsub_token': ['bare Access', ''],
  'POST accountServiceHost/migration/reset_kyc': ['bare Access', 'userId'],
  'GET accountServiceHost/user/has_high_risk': ['bare Access', ''],
  'POST accountServiceHost/mfa/txn/v1/{fetch_face_params|verify_face_result}': ['Access', '…'],
  'POST accountServiceHost/account/{verify_qrcode|auth_qrcode_login}': ['Access', '…'],
  // This host setting is the whole URL.
  'GET getUserDisclaimers': ['Access', '', 'items?:texts …'],
  // Only sent by the website.
  'POST getUserDisclaimers': 'assumed',

  'GET publicApiHost/timestamp/': ['None', '', 'timestamp:ms …'],
  'GET publicApiHost/spot_markets/': ['None', '', spotPairs],
  'GET publicApiHost/meme/spot_markets/': ['None', '', spotPairs],
  // Symbols of coin-margined pairs look like USDT.PERP/BTC.
  'GET publicApiHost/future_markets/': [
    'None',
    '',
    `[symbol base? quote? display_name? off_at?:ms online_at?:time ${pairRules} max_impact_limit?:Fraction ` +
      'max_impact_market?:Fraction liquidation_fee_rate?:Fraction …]',
  ],
  'GET publicApiHost/spot_markets_us/': [['Access', 'None'], '', '[base? quote? …]'],
  // state: 0 is normal, 2 maintenance. stock_state: 2 means that the stock market is closed.
  'GET publicApiHost/symbols_status': ['None', '', pairStates],
  'GET publicApiHost/symbols_status/': ['None', '', pairStates],
  'GET publicApiHost/symbol_status/': ['None', 'symbol', 'symbol state:count …'],
  'GET publicApiHost/spot_futures_coins/': [
    'None',
    '',
    'futures_coins?[coin futures_coin futures_usdt …] spot_coins?[symbol state:count …] …',
  ],
  // In this and the next two paths, {id} is an exchange, and "swap" stands for perpetuals.
  'GET publicApiHost/{id}/swap/public/last_funding_rate/': [
    'None',
    'symbol',
    '[last_funding_rate:±Fraction next_funding_time:time …]',
  ],
  // currencies has an entry for each coin, with free, used and total.
  'GET publicApiHost/{id}/swap/private/balance/': [
    ['Spot signed', 'AccessAndSpot signed', 'FullToken signed'],
    'symbol',
    'currencies{…} …',
  ],
  'GET publicApiHost/{id}/spot/private/fee_rate/': [
    ['Spot signed', 'AccessAndSpot signed', 'FullToken signed'],
    'symbol',
    '[maker:Fraction …]',
  ],
  'GET publicApiHost/sapi/v1/fee_rate/': [
    ['Spot signed', 'AccessAndSpot signed', 'FullToken signed'],
    '',
    '[maker:Fraction …]',
  ],
  'GET publicApiHost/coin/biz_type_enum': ['AccessAndSpot', ''],
  // location_map has a notice (id:count content link?) by the number of its page area, from 1 to 6.
  'GET publicApiHost/maintenance/list': ['None', '', 'location_map?{…} …'],

  'GET publicApiHost/ip/{available|locale}/': 'assumed',
  'GET publicApiHost/us_stock_tokens/': 'assumed',

  'GET expressApiHost/activity/tags': ['None', '', 'list?[type id:id ~text?:blank …] …'],
  'GET menuApiHost/market_customized': [
    ['None', 'Access', 'Spot', 'Trader', 'AccessAndSpot', 'AccessAndTrader', 'FullToken'],
    '',
  ],

  // Amounts in USDT.
  'GET tradeServiceHost/share_grid/my_referrals': [
    'bare Access',
    '',
    '~referral_code ~invite_count:count ~trade_count:count ~rebate_total:Usdt …',
  ],
  'GET tradeServiceHost/share_grid/referral_history': [
    'bare Access',
    'limit:count last_id?',
    'data[id:id ~nickname:blank ~register_time:ms ~rebate_total:Usdt …] has_more?:flag …',
  ],
  // date_time is month/year: 3/2023
  'GET tradeServiceHost/share_grid/monthly_stats': [
    'bare Access',
    '',
    '[date_time ~invite_count:count ~rebate_total:Usdt …]',
  ],
  // The server spells it "availabe".
  'GET tradeServiceHost/share_grid/hmb_total': ['Access', '', 'availabe:Coin in_usd:Usd in_btc:Coin …'],
  // amount is the profit.
  'GET tradeServiceHost/orders/statistical/arbitrage_investment_proportion/': [
    'bare Access',
    '',
    '[swap_base investment:Usdt amount:±Usdt …]',
  ],

  // Each host setting has its hosts by language, with "en" as the default. configHost and CONFIG_HOST are two settings.
  'GET configHost/host_config.json': ['None', '', 'version:number backupConfigHost? …'],
  // Limits of conversions, which are called swaps here. Pairs are written like BTC_USDT.
  'GET configHost/statics/common/trade/swap_config_v3.json': [
    'None',
    '',
    'askMaxPer?:Fraction bidMaxPer?:Fraction askSpreadPer:Fraction bidSpreadPer:Fraction interval:figure regularFee:figure ' +
      `abLimits[${swapLimits}] …`,
  ],
  // Lists of questions by language.
  'GET configHost/futures/quizConfig.json': ['None', '', 'en?[…] …'],
  // By chain (ERC20) or by coin and chain (USDT-ERC20): notices for deposits and withdrawals, each by language.
  'GET configHost/dw_coin_alert_data.json': ['None', '', '…'],
  'GET configHost/withdraw_address_rules.json': 'assumed',
  // By coin, with "default" for all others. min applies to a single packet, max to the total amount.
  'GET configHost/red_packet_send_limit_amount.json': ['None', '', 'default?{min:Coin max:Coin} …'],
  // binance.leverage_levels has groups of pairs (BTC_USDT). The ratio of a maintenance tier is a fraction.
  'GET CONFIG_HOST/leverage_configs.json': ['None', '', 'binance{…} …'],
  // By language.
  'GET CONFIG_HOST/bot_banners.json': assumedRow(
    'None',
    '',
    'en?[~title ~text? ~note? ~figure? ~picture? ~url? ~end_time?:ms] …',
  ),
  // end_time is the date when accounts that must move are closed. Texts are by language.
  'GET CONFIG_HOST/move_us_config.json': [
    'None',
    '',
    '~download_url ~end_time:ms ~title?{en …} ~content?{en …}',
  ],
  // gain is a fraction, probability a percentage.
  'GET CONFIG_HOST/eb_profit_probability.json': 'assumed',
  [`GET CONFIG_HOST/{${dualFiles}}`]: [
    'None',
    '',
    'en?{…} zhCN?{…} ~invest_limit?{USDT?:Coin BTC?:Coin …} …',
  ],

  // Time of the first order by type, in milliseconds; 0 if there is none.
  'GET kolTApi/open_order_time': ['FullToken', 'hm_order_type?', '…'],
  'GET kolTApi/custom_service_window': ['Access', ''],
  'GET kolTApi/vip/{id}': 'assumed',

  'GET feedImageHost/common_s3_file/{trade_config.json|trade_config.dunra.json}': [
    'None',
    '',
    'setting_custom_lang?:flag martingale_symbol_supported?:texts sepaEntryConfig?:flag leveraged_coin_no_limit?:texts …',
  ],
  // The latest build by platform: android_, ios_ or tf_ios_, followed by the channel or bundle id.
  'GET feedImageHost/common_s3_file/{id}': ['None', ''],
  'GET feedImageHost/common_s3_file/translations/{id}/{id}': 'assumed',
};
