import { report } from '@/network/report/analytics';
import { defineEvent } from '@/network/report/defineEvent';
import { Constants } from '@/platform/build/constants';

export enum ReportUnbindGoogle2FAKeyEnum {
  user_unbind_2fa_verify = 'user_unbind_2fa_verify',
}

/** Events of all areas. */
export const namedEvents = {
  reportBotCreateEvent: defineEvent('bot_create', 'params', 'quote', 'bot_type', 'is_ai'),
  reportShareCopyBot: defineEvent('share_copy_bot', 'action', 'order_id', 'bot_type'),
  reportOrderFeedEvent: (name: string, botType: string, params: Record<string, unknown> = {}) =>
    report(name, { ...params, bot_type: botType }),
  reportKYCEnterFrom: defineEvent('kyc_enter', 'from'),
  reportJumpUSState: defineEvent('jump_us', 'state'),
  /** Sends no personal data except for the user id. */
  reportUserSignUp: ({ userId }: { userId?: string }, referralCode?: string) =>
    report('user_sign_up', { user_id: userId, referral_code: referralCode }),
  reportUnbindGoogle2FA: (key: ReportUnbindGoogle2FAKeyEnum, params: Record<string, unknown>) =>
    report(key, params),
  signOutDeviceIdChanged: defineEvent('sign_out_device_changed', 'user_id', 'account_device_id', 'device_id'),
  report_ANR_root_reason: defineEvent('anr_root_reason', 'reason'),
  reportMessageCenterListMVEvent: defineEvent('message_center_list_mv', 'group'),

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
