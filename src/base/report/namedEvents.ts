import { report } from '@/network/report/analytics';
import { defineEvent } from '@/network/report/defineEvent';
import { Constants } from '@/platform/build/constants';

export enum ReportUnbindGoogle2FAKeyEnum {
  user_unbind_2fa_verify = 'user_unbind_2fa_verify',
}

/** Events that `DataReportTool` offers. Functions of `defineEvent` take the values of the listed parameters, in this order. */
export const namedEvents = {
  /** `params`: the bot's coin, or a JSON list of coins for portfolios. */
  reportBotCreateEvent: defineEvent('bot_create', 'params', 'quote', 'bot_type', 'is_ai'),
  /** `action`: "share", or "open" after a tap on a shared link. */
  reportShareCopyBot: defineEvent('share_copy_bot', 'action', 'order_id', 'bot_type'),
  /** Reports any event about a published bot. */
  reportOrderFeedEvent: (name: string, botType: string, params: Record<string, unknown> = {}) =>
    report(name, { ...params, bot_type: botType }),
  reportKYCEnterFrom: defineEvent('kyc_enter', 'from'),
  /** The user was offered the US edition. `state`: "cancel", or "jump_ios" and the like if the user has opened it. */
  reportJumpUSState: defineEvent('jump_us', 'state'),
  /** Sends no personal data except for the user id. */
  reportUserSignUp: ({ userId }: { userId?: string }, referralCode?: string) =>
    report('user_sign_up', { user_id: userId, referral_code: referralCode }),
  reportUnbindGoogle2FA: (key: ReportUnbindGoogle2FAKeyEnum, params: Record<string, unknown>) =>
    report(key, params),
  /** The user was signed out because the token was issued for another device, `account_device_id`. */
  signOutDeviceIdChanged: defineEvent('sign_out_device_changed', 'user_id', 'account_device_id', 'device_id'),
  /** Why the app didn't respond ("ANR"), as recorded by the system. */
  report_ANR_root_reason: defineEvent('anr_root_reason', 'reason'),
  /** The user has opened the messages of one group, or of all groups if `group` is empty. */
  reportMessageCenterListMVEvent: defineEvent('message_center_list_mv', 'group'),

  /** Reports the loading time of a web page inside the app. `quite`: the user has left before it was loaded. */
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
