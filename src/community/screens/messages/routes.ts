import type { MessageSettingType } from '@/community/messages/message';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Without a group, messages of all kinds. */
    NotificationCenterDetailListPage: { group?: MessageSettingType } | undefined;
  }
}
