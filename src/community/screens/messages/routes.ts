import type { MessageSettingType } from '@/community/messages/message';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Without a group, the page shows messages of all types. */
    NotificationCenterDetailListPage: { group?: MessageSettingType } | undefined;
  }
}
