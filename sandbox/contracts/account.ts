// Requests and responses of the real account services.
// No real server has confirmed yet what is "assumed".

import { baseAmount, coinAmount, fraction, quoteAmount, signed, usd, usdt } from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import {
  anyText,
  boolean,
  id,
  integer,
  number,
  numeric,
  text,
  textList,
  timestamp,
  timestampMs,
} from './values';

/**
 * Sign-in takes several steps: the first request opens a session, later ones contain its session_id and the fields that the last
 * step required. The password itself is never sent: srp_A and client_M prove it (SRP), password_secret sets a new one. bzdata
 * belongs to the header X-Signature.
 */
const stepRequest = {
  version: optional(text),
  session_id: optional(text),
  lang: optional(text),
  client_M: optional(text),
  password_secret: optional(text),
  key_ver: optional(id),
  device_id: optional(text),
  ...anyFields,
};
/** After the last step, `data` can contain access_token and refresh_token, each with token and expire_at. */
const stepResponse = {
  session_id: optional(text),
  done: boolean,
  data: optional(anyFields),
  require: optional(textList),
  ...anyFields,
};

// The field names of decimals and limits are assumed.
const pairRules = {
  ...allAssumed({
    price_precision: optional(integer),
    amount_precision: optional(integer),
    cost_precision: optional(integer),
    limits: optional(anyFields),
  }),
  tags: optional(textList),
};
const spotPairs = listOf({
  symbol: text,
  base: optional(text),
  quote: optional(text),
  display_name: optional(text),
  off_at: optional(timestampMs),
  online_at: optional(timestamp),
  ...pairRules,
  ...anyFields,
});
const pairStates = listOf({ symbol: text, state: integer, stock_state: optional(integer), ...anyFields });
const swapLimits = {
  symbol: text,
  askMaxPer: optional(fraction),
  bidMaxPer: optional(fraction),
  askSpreadPer: optional(fraction),
  bidSpreadPer: optional(fraction),
  askMinAva: optional(quoteAmount),
  askMaxAva: optional(quoteAmount),
  bidMinAva: optional(baseAmount),
  bidMaxAva: optional(baseAmount),
  ...anyFields,
};
const dualFiles =
  'buy_the_dip_base.json|buy_the_dip_pro1.json|covered_gain_base.json|covered_gain_pro1.json|' +
  'dual_buy_sell_config_v2.json|dual_buy_sell_bb_config.json';

export const account: Contracts = {
  'POST accountServiceHost/account/login_v3': {
    tokens: 'None',
    query: { ts: text },
    body: {
      account: optional(text),
      keep_login_state: optional(boolean),
      enable_passkey: optional(boolean),
      passkey_support: optional(boolean),
      biometric_key_md5: optional(anyText),
      srp_A: optional(anyText),
      bzdata: optional(anyText),
      ...stepRequest,
    },
    response: stepResponse,
  },
  'POST accountServiceHost/account/register_v2': {
    tokens: 'None',
    query: { ts: text },
    body: {
      account: optional(text),
      account_type: optional(oneOf('phone_number', 'email')),
      bzdata: optional(anyText),
      ...stepRequest,
    },
    response: stepResponse,
  },
  'POST accountServiceHost/third_account/{auth|bind|register}': {
    tokens: 'None',
    query: { ts: text },
    body: { srp_A: optional(text), ...stepRequest },
    response: stepResponse,
  },
  'POST accountServiceHost/account/request_reset_otp_v2': {
    tokens: 'None',
    query: { ts: text },
    body: {
      action: optional(text),
      account: optional(text),
      srp_A: optional(text),
      bzdata: optional(anyText),
      ...stepRequest,
    },
    response: stepResponse,
  },
  // The token is only in the body, not in a header.
  'POST accountServiceHost/account/change_password': {
    tokens: 'None',
    query: { ts: text },
    body: { srp_A: optional(text), access_token: optional(text), ...stepRequest },
    response: stepResponse,
  },
  'POST accountServiceHost/otp/unbind': {
    tokens: 'Access',
    query: { ts: text },
    body: { version: text, bzdata: text, ...anyFields },
    response: stepResponse,
  },
  'POST accountServiceHost/account/{logout|logout_all}': {
    tokens: 'Access',
    query: { ts: text },
    body: { version: text, ...anyFields },
    response: stepResponse,
  },

  'POST accountServiceHost/account/{user_info|trading_tokens|refresh_token}': unchecked,
  // Ends the sign-in whose refresh token has signed the order. Needs no access token.
  'POST accountServiceHost/account/end_sign_in': unchecked,
  'POST accountServiceHost/account/{signed_devices|revoke_signed_device}': unchecked,
  'POST accountServiceHost/account/{account_bind|forget_password_v2|reset_security_account}': unchecked,
  'POST accountServiceHost/account/{bind|unbind}_biometric_keys': unchecked,
  'POST accountServiceHost/account/{bound_biometric_keys|recaptcha_assessment}': unchecked,
  'POST accountServiceHost/account/{passkey_list|bind_passkey|unbind_passkey|rename_passkey}': unchecked,
  'POST accountServiceHost/account/{get|set}_anti_phishing_code': unchecked,
  'POST accountServiceHost/{otp/bind_v2|otp/bind_v3|third_account/verify_v2}': unchecked,
  'POST accountServiceHost/user/{update_nickname|update_avatar|kyc_unbind_apply}': unchecked,
  // Results from the pages of the identity service.
  'POST accountServiceHost/{user/sandbox_identity_result|mfa/txn/v1/sandbox_face_result}': unchecked,
  'POST accountHost/mfa/txn/v1/send_hyperlink': unchecked,
  'GET accountHost/user/app_white_lists': unchecked,

  // With X-Signature. A token from a verification step can replace the access token.
  'POST accountServiceHost/account/send_verification_code': {
    tokens: 'Access without Bearer',
    body: { action: text, language: text, code_types: textList, bzdata: text },
    response: {
      sms_code_id: optional(id),
      voice_code_id: optional(id),
      email_code_id: optional(id),
      ...anyFields,
    },
  },
  'POST accountHost/mfa/txn/v1/send_verify_code': {
    tokens: 'Access',
    query: { ts: text },
    body: { type: text, usage: text, lang: text, is_resend: boolean, txn_id: optional(text), bzdata: text },
    response: { code_id: id, ...anyFields },
  },
  'POST accountHost/otp/query': {
    tokens: ['None', 'Access', 'Access without Bearer'],
    query: { ts: text },
    body: { access_token: text },
    response: { type: optional(anyText), data: optional(anyFields), ...anyFields },
  },
  'GET accountHost/user/get_kyc_info_v3': {
    tokens: ['Access', 'Access without Bearer'],
    query: {},
    response: {
      kycLevel: oneOf(0, 1, 2),
      userLevel: integer,
      OnlyKyc2: boolean,
      kycInfo: { levelInfo: optional(listOf({ level: integer, ...anyFields })), ...anyFields },
      ...anyFields,
    },
  },
  'POST accountServiceHost/user/save_kyc_info_v2': { tokens: 'Access without Bearer', body: anyFields },
  'GET accountServiceHost/user/get_sumsub_token_v2': {
    tokens: 'Access without Bearer',
    query: { userId: text, kyc_region: optional(text) },
  },
  'GET accountServiceHost/user/get_resetotp_sumsub_token': { tokens: 'Access without Bearer', query: {} },
  'POST accountServiceHost/migration/reset_kyc': { tokens: 'Access without Bearer', body: { userId: text } },
  'GET accountServiceHost/user/has_high_risk': { tokens: 'Access without Bearer', query: {} },
  'POST accountServiceHost/mfa/txn/v1/{fetch_face_params|verify_face_result}': {
    tokens: 'Access',
    body: anyFields,
  },
  'POST accountServiceHost/account/{verify_qrcode|auth_qrcode_login}': { tokens: 'Access', body: anyFields },
  // This host setting is the whole URL.
  'GET getUserDisclaimers': {
    tokens: 'Access',
    query: {},
    response: { items: optional(textList), ...anyFields },
  },
  // Only sent by the website.
  'POST getUserDisclaimers': unchecked,

  'GET publicApiHost/timestamp/': {
    tokens: 'None',
    query: {},
    response: { timestamp: timestampMs, ...anyFields },
  },
  'GET publicApiHost/spot_markets/': { tokens: 'None', query: {}, response: spotPairs },
  'GET publicApiHost/meme/spot_markets/': { tokens: 'None', query: {}, response: spotPairs },
  // Symbols of coin-margined pairs look like USDT.PERP/BTC.
  'GET publicApiHost/future_markets/': {
    tokens: 'None',
    query: {},
    response: listOf({
      symbol: text,
      base: optional(text),
      quote: optional(text),
      display_name: optional(text),
      off_at: optional(timestampMs),
      online_at: optional(timestamp),
      ...pairRules,
      max_impact_limit: optional(fraction),
      max_impact_market: optional(fraction),
      liquidation_fee_rate: optional(fraction),
      ...anyFields,
    }),
  },
  'GET publicApiHost/spot_markets_us/': {
    tokens: ['Access', 'None'],
    query: {},
    response: listOf({ base: optional(text), quote: optional(text), ...anyFields }),
  },
  // state: 0 is normal, 2 maintenance. stock_state: 2 means that the stock market is closed.
  'GET publicApiHost/symbols_status': { tokens: 'None', query: {}, response: pairStates },
  'GET publicApiHost/symbols_status/': { tokens: 'None', query: {}, response: pairStates },
  'GET publicApiHost/symbol_status/': {
    tokens: 'None',
    query: { symbol: text },
    response: { symbol: text, state: integer, ...anyFields },
  },
  'GET publicApiHost/spot_futures_coins/': {
    tokens: 'None',
    query: {},
    response: {
      futures_coins: optional(listOf({ coin: text, futures_coin: text, futures_usdt: text, ...anyFields })),
      spot_coins: optional(listOf({ symbol: text, state: integer, ...anyFields })),
      ...anyFields,
    },
  },
  // In this and the next two paths, {id} is an exchange, and "swap" stands for perpetuals.
  'GET publicApiHost/{id}/swap/public/last_funding_rate/': {
    tokens: 'None',
    query: { symbol: text },
    response: listOf({ last_funding_rate: signed(fraction), next_funding_time: timestamp, ...anyFields }),
  },
  // currencies has an entry for each coin, with free, used and total.
  'GET publicApiHost/{id}/swap/private/balance/': {
    tokens: ['Spot signed', 'AccessAndSpot signed', 'FullToken signed'],
    query: { symbol: text },
    response: { currencies: anyFields, ...anyFields },
  },
  'GET publicApiHost/{id}/spot/private/fee_rate/': {
    tokens: ['Spot signed', 'AccessAndSpot signed', 'FullToken signed'],
    query: { symbol: text },
    response: listOf({ maker: fraction, ...anyFields }),
  },
  'GET publicApiHost/sapi/v1/fee_rate/': {
    tokens: ['Spot signed', 'AccessAndSpot signed', 'FullToken signed'],
    query: {},
    response: listOf({ maker: fraction, ...anyFields }),
  },
  'GET publicApiHost/coin/biz_type_enum': { tokens: 'AccessAndSpot', query: {} },
  // location_map has a notice (id:count content link?) by the number of its page area, from 1 to 6.
  'GET publicApiHost/maintenance/list': {
    tokens: 'None',
    query: {},
    response: { location_map: optional(anyFields), ...anyFields },
  },

  'GET publicApiHost/ip/{available|locale}/': unchecked,
  'GET publicApiHost/us_stock_tokens/': unchecked,

  'GET expressApiHost/activity/tags': {
    tokens: 'None',
    query: {},
    response: {
      list: optional(listOf({ type: text, id: id, text: assumed(optional(anyText)), ...anyFields })),
      ...anyFields,
    },
  },
  'GET menuApiHost/market_customized': {
    tokens: ['None', 'Access', 'Spot', 'Trader', 'AccessAndSpot', 'AccessAndTrader', 'FullToken'],
    query: {},
  },

  // Amounts in USDT.
  'GET tradeServiceHost/share_grid/my_referrals': {
    tokens: 'Access without Bearer',
    query: {},
    response: {
      ...allAssumed({ referral_code: text, invite_count: integer, trade_count: integer, rebate_total: usdt }),
      ...anyFields,
    },
  },
  'GET tradeServiceHost/share_grid/referral_history': {
    tokens: 'Access without Bearer',
    query: { limit: integer, last_id: optional(text) },
    response: {
      data: listOf({
        id: id,
        ...allAssumed({ nickname: anyText, register_time: timestampMs, rebate_total: usdt }),
        ...anyFields,
      }),
      has_more: optional(boolean),
      ...anyFields,
    },
  },
  // date_time is month/year: 3/2023
  'GET tradeServiceHost/share_grid/monthly_stats': {
    tokens: 'Access without Bearer',
    query: {},
    response: listOf({
      date_time: text,
      invite_count: assumed(integer),
      rebate_total: assumed(usdt),
      ...anyFields,
    }),
  },
  // The server spells it "availabe".
  'GET tradeServiceHost/share_grid/hmb_total': {
    tokens: 'Access',
    query: {},
    response: { availabe: coinAmount, in_usd: usd, in_btc: coinAmount, ...anyFields },
  },
  // amount is the profit.
  'GET tradeServiceHost/orders/statistical/arbitrage_investment_proportion/': {
    tokens: 'Access without Bearer',
    query: {},
    response: listOf({ swap_base: text, investment: usdt, amount: signed(usdt), ...anyFields }),
  },

  // Each host setting has its hosts by language, with "en" as the default. configHost and CONFIG_HOST are two settings.
  'GET configHost/host_config.json': {
    tokens: 'None',
    query: {},
    response: { version: number, backupConfigHost: optional(text), ...anyFields },
  },
  // Limits of conversions, which are called swaps here. Pairs are written like BTC_USDT.
  'GET configHost/statics/common/trade/swap_config_v3.json': {
    tokens: 'None',
    query: {},
    response: {
      askMaxPer: optional(fraction),
      bidMaxPer: optional(fraction),
      askSpreadPer: fraction,
      bidSpreadPer: fraction,
      interval: numeric,
      regularFee: numeric,
      abLimits: listOf(swapLimits),
      ...anyFields,
    },
  },
  // Lists of questions by language.
  'GET configHost/futures/quizConfig.json': {
    tokens: 'None',
    query: {},
    response: { en: optional(listOf(anyFields)), ...anyFields },
  },
  // By chain (ERC20) or by coin and chain (USDT-ERC20): notices for deposits and withdrawals, each by language.
  'GET configHost/dw_coin_alert_data.json': { tokens: 'None', query: {}, response: anyFields },
  'GET configHost/withdraw_address_rules.json': unchecked,
  // By coin, with "default" for all others. min applies to a single packet, max to the total amount.
  'GET configHost/red_packet_send_limit_amount.json': {
    tokens: 'None',
    query: {},
    response: { default: optional({ min: coinAmount, max: coinAmount }), ...anyFields },
  },
  // binance.leverage_levels has groups of pairs (BTC_USDT). The ratio of a maintenance tier is a fraction.
  'GET CONFIG_HOST/leverage_configs.json': {
    tokens: 'None',
    query: {},
    response: { binance: anyFields, ...anyFields },
  },
  // By language.
  'GET CONFIG_HOST/bot_banners.json': {
    isPathAssumed: true,
    tokens: 'None',
    query: {},
    response: {
      en: optional(
        listOf(
          allAssumed({
            title: text,
            text: optional(text),
            note: optional(text),
            figure: optional(text),
            picture: optional(text),
            url: optional(text),
            end_time: optional(timestampMs),
          }),
        ),
      ),
      ...anyFields,
    },
  },
  // end_time is the date when accounts that must move are closed. Texts are by language.
  'GET CONFIG_HOST/move_us_config.json': {
    tokens: 'None',
    query: {},
    response: {
      download_url: assumed(text),
      end_time: assumed(timestampMs),
      title: assumed(optional({ en: text, ...anyFields })),
      content: assumed(optional({ en: text, ...anyFields })),
    },
  },
  // gain is a fraction, probability a percentage.
  'GET CONFIG_HOST/eb_profit_probability.json': unchecked,
  [`GET CONFIG_HOST/{${dualFiles}}`]: {
    tokens: 'None',
    query: {},
    response: {
      en: optional(anyFields),
      zhCN: optional(anyFields),
      invest_limit: assumed(
        optional({ USDT: optional(coinAmount), BTC: optional(coinAmount), ...anyFields }),
      ),
      ...anyFields,
    },
  },

  // Time of the first order by type, in milliseconds; 0 if there is none.
  'GET kolTApi/open_order_time': {
    tokens: 'FullToken',
    query: { hm_order_type: optional(text) },
    response: anyFields,
  },
  'GET kolTApi/custom_service_window': { tokens: 'Access', query: {} },
  'GET kolTApi/vip/{id}': unchecked,

  'GET feedImageHost/common_s3_file/{trade_config.json|trade_config.dunra.json}': {
    tokens: 'None',
    query: {},
    response: {
      setting_custom_lang: optional(boolean),
      martingale_symbol_supported: optional(textList),
      sepaEntryConfig: optional(boolean),
      leveraged_coin_no_limit: optional(textList),
      ...anyFields,
    },
  },
  // The latest build by platform: android_, ios_ or tf_ios_, followed by the channel or bundle id.
  'GET feedImageHost/common_s3_file/{id}': { tokens: 'None', query: {} },
  'GET feedImageHost/common_s3_file/translations/{id}/{id}': unchecked,
};
