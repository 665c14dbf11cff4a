import { named } from '../named';

/** Kept by `LocalStorage`, which writes "local/" before each name. Installed apps have them there, so there they stay. */
const inLocalStorage = named(
  'KEY_ACCOUNT_TOKEN',
  'KEY_ACCOUNT_INFO',
  'SAVE_PREVIOUS_ACCOUNT_INFO',
  'KEY_USER_PROFIT_MODEL',
  'KEY_PERMISSION_INFO',
  'KEY_APP_HAPTIC_FEEDBACK_OPEN',
  'KEY_SETTING_LANGUAGE',
  'KEY_REMOTE_TRANSLATIONS',
  'KEY_SETTING_THEME_NAME',
  'KEY_SETTING_THEME_FOLLOW_SYSTEM',
  'KEY_SETTING_THEME_COLOR_MODE',
  'KEY_SETTING_THEME_TICKER_REVERSED',
  'KEY_SETTING_THEME_MODERN_REVERSED',
  'KEY_SETTING_THEME_CLASSIC_REVERSED',
  'KEY_TRADE_CONFIGURE',
  'KEY_EXCHANGE_RATES',
  'KEY_MARKET_PRICE_TYPE',
  'KEY_ACCOUNT_PAGE_GUIDE_SHOWED',
  'KEY_BIOMETRICS_AUTH_PROMOTE_DIALOG_SHOWED',
  'KEY_APP_DEFAULT_TAB',
  'KEY_APP_DEFAULT_MAIN',
  'KEY_APP_DEFAULT_TRADE_TAB',
  'KEY_APP_DEFAULT_ARBITRAGE_TAB',
  'KEY_APP_DEFAULT_STRATEGY_TAB',
  'KEY_APP_DEFAULT_TRADE_BOT_TAB',
  'KEY_APP_DEFAULT_TRADE_MANUAL_TAB',
  'KEY_EXCHANGE_PAIR',
  'KEY_FUTURE_EXCHANGE_PAIR',
  'KEY_SELECTED_FUTURE_COIN_SYMBOL',
  'KEY_SELECTED_FUTURE_USDT_SYMBOL',
  'KEY_DEBUG_SETTING_FPS_ENABLE',
  'KEY_DEBUG_SETTING_I18n_SHOW_KEY',
  'LAST_REPORTED_ANR_TIMESTAMP',
  'USER_INSTALL_APP_VERSION',
);

/** Kept by `StorageUtils` under the very name. New names belong here. */
const inStorageUtils = named(
  'KEY_ACCOUNT_LOGIN_KYC_ACTION',
  'KEY_APP_INSTALL_MEDIA_SOURCE',
  'KEY_TIME_FORMAT',
  'KEY_DEBUG_WEBVIEW',
  'KEY_FPP_DID',
  'KEY_FPP_DID_LAST_REQUEST_TIME',
  'MARKET_LIST_SORT_OBJECT',
  'KEY_FAVOR_SYMBOLS_LIST',
  'MEME_FAVOR_LIST',
  'KEY_SELECTED_FINANCIAL_SYMBOL',
  'FEED_NOTICE_LANG_STRING',
  'KEY_PROMOTED_BOT_CLOSED',
);

/** The names under which values lie on phones: they stay as they are from version to version. */
export const LocalStorageKey = { ...inLocalStorage, ...inStorageUtils };

/** One of the names, alone or followed by a user's or a record's id. */
export type StoredKey = keyof typeof LocalStorageKey | (string & {});
