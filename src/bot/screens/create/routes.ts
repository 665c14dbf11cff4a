import type { CreateBotParams } from '@/bot/create/createParams';

declare module '@/base/route/params' {
  interface RouteParams {
    CreateBotDetails: CreateBotParams;
  }
}
