/*
 * Binds names of analytics events to functions, so that callers don't repeat the names or the
 * spelling of parameters. `event` pairs positional values with a fixed list of names,
 * `recordEvent` passes on a record that the caller has built, and a few functions assemble their
 * record themselves. All of them end in `report`, which only adds the event to a queue: nothing is
 * returned, and callers can't tell whether it was delivered. Changing a text here changes what the
 * analytics data contains, while changing a key only affects the callers.
 */
import { Constants } from '@/platform/build/constants';
import { report } from './analytics';

/**
 * Only primitive values fit here. The `params` of `reportBotCreateEvent` therefore has to be
 * passed as a text, for example, and not as an object.
 */
type Value = string | number | boolean | undefined;

/** An event that takes its values in a fixed order. */
const event =
  <Names extends readonly string[]>(name: string, ...names: Names) =>
  (...values: { [Index in keyof Names]: Value }) =>
    report(name, Object.fromEntries(names.map((param, index) => [param, values[index]])));

/** An event that takes its values as a record. */
const recordEvent = (name: string) => (params: Record<string, unknown>) => report(name, params);

/**
 * The values are complete event names, not parameters: `reportUnbindGoogle2FA` hands them to
 * `report` as they are. A new member thus creates a new event, and changing a value renames an
 * existing one.
 */
export enum ReportUnbindGoogle2FAKeyEnum {
  user_unbind_2fa_verify = 'user_unbind_2fa_verify',
}

/** Events of all areas. */
export const namedEvents = {
  reportBTCBuyTheDipHomeLookupProducts: event('btc_btd_v2_home_lookup', 'base', 'price_limit', 'lowest_apy'),
  reportBuyTheDipHomeLookupProducts: event('btd_v2_home_lookup', 'base', 'price_limit', 'lowest_apy'),
  reportGCHomeLookupProducts: event('gc_v2_home_lookup', 'base', 'price_limit', 'lowest_apy'),
  reportBuyTheDipProHomeLookupProducts: event('btd_v2_pro_home_lookup', 'base', 'lower_bound', 'lowest_apy'),
  reportGCProHomeLookupProducts: event('gc_v2_pro_home_lookup', 'base', 'lower_bound', 'lowest_apy'),
  reportBTCBuyTheDipOptionApy: event('btc_btd_v2_option_apy'),
  reportBTCBuyTheDipOptionPnl: event('btc_btd_v2_option_pnl'),
  reportBuyTheDipOptionApy: event('btd_v2_option_apy'),
  reportBuyTheDipOptionPnl: event('btd_v2_option_pnl'),
  reportBuyTheDipProOptionApy: event('btd_v2_pro_option_apy'),
  reportBuyTheDipProOptionPnl: event('btd_v2_pro_option_pnl'),
  reportGCOptionApy: event('gc_v2_option_apy'),
  reportGCOptionPnl: event('gc_v2_option_pnl'),
  reportGCProOptionApy: event('gc_v2_pro_option_apy'),
  reportGCProOptionPnl: event('gc_v2_pro_option_pnl'),
  reportBTCDipConfirmApyChangedRechoose: event('btc_btd_v2_confirm_apy_changed_rechoose'),
  reportBTCDipConfirmSoldOut: event('btc_btd_v2_confirm_sold_out'),
  reportDipConfirmApyChangedRechoose: event('btd_v2_confirm_apy_changed_rechoose'),
  reportDipConfirmSoldOut: event('btd_v2_confirm_sold_out'),
  reportDipProConfirmApyChangedRechoose: event('btd_v2_pro_confirm_apy_changed_rechoose'),
  reportDipProConfirmSoldOut: event('btd_v2_pro_confirm_sold_out'),
  reportGCConfirmApyChangedRechoose: event('gc_v2_confirm_apy_changed_rechoose'),
  reportGCConfirmSoldOut: event('gc_v2_confirm_sold_out'),
  reportGCProConfirmApyChangedRechoose: event('gc_v2_pro_confirm_apy_changed_rechoose'),
  reportGCProConfirmSoldOut: event('gc_v2_pro_confirm_sold_out'),
  reportBTCDipConfirmOk: recordEvent('btc_btd_v2_confirm_ok'),
  reportDipConfirmOk: recordEvent('btd_v2_confirm_ok'),
  reportDipProConfirmOk: recordEvent('btd_v2_pro_confirm_ok'),
  reportBTCDipMoneyReinvestEnable: event('btc_btd_v2_reinvest', 'enable'),
  reportDipMoneyReinvestEnable: event('btd_v2_reinvest', 'enable'),
  reportDipProMoneyReinvestEnable: event('btd_v2_pro_reinvest', 'enable'),
  reportBCBotAdvInvestNext: event('bc_bot_adv_invest_next'),
  reportBotCreateEvent: event('bot_create', 'params', 'quote', 'bot_type', 'is_ai'),
  reportShareCopyBot: event('share_copy_bot', 'action', 'order_id', 'bot_type'),
  // The caller chooses the event name. `bot_type` comes after the spread, so the argument wins
  // over a member of the same name: `botType` "grid" with `{ bot_type: 'x', coin: 'BTC' }` reports
  // "grid" and "BTC". The spread also leaves the caller's record unchanged.
  reportOrderFeedEvent: (name: string, botType: string, params: Record<string, unknown> = {}) =>
    report(name, { ...params, bot_type: botType }),
  reportBCBotOrderListShare: event('bc_bot_order_list_share'),
  reportKYCEnterFrom: event('kyc_enter', 'from'),
  reportJumpUSState: event('jump_us', 'state'),
  /** Sends no personal data except for the user id. */
  reportUserSignUp: ({ userId }: { userId?: string }, referralCode?: string) =>
    report('user_sign_up', { user_id: userId, referral_code: referralCode }),
  // The record is passed on without a copy, and the collector only converts it to JSON when it
  // sends the queue. A caller that changes the object in the meantime changes the report, too.
  reportUnbindGoogle2FA: (key: ReportUnbindGoogle2FAKeyEnum, params: Record<string, unknown>) =>
    report(key, params),
  signOutDeviceIdChanged: event('sign_out_device_changed', 'user_id', 'account_device_id', 'device_id'),
  report_ANR_root_reason: event('anr_root_reason', 'reason'),
  reportMessageCenterListMVEvent: event('message_center_list_mv', 'group'),

  /** Reports the loading time of a web page inside the app. */
  reportWebViewContentInfo: (
    urlSuffix: string,
    loadStart: number,
    loadEnd: number,
    preview: unknown,
    quite: unknown,
  ) =>
    report('webview_content_report', {
      urlSuffix,
      loadStart,
      loadEnd,
      preview,
      quite,
      deviceId: Constants.deviceId,
      platform: Constants.os,
      locale: Constants.locale,
      model: Constants.model,
      version: Constants.version,
      screen: `${Constants.screenWidth}x${Constants.screenHeight}`,
    }),
};
