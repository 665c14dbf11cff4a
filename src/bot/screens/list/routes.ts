/** Group of bots that the user manages under one name, or that copies the bots of another user. */
export interface GroupAddress {
  groupId: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    BotGroupPage: GroupAddress;
  }
}
