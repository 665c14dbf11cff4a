/** The group whose bots the page shows. */
export interface GroupAddress {
  groupId: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    BotGroupPage: GroupAddress;
  }
}
