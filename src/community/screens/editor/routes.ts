import type { PickedPicture } from '@/component/picture/pickPictures';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Without a bot, the page writes a normal post. */
    ContentPostPage:
      | {
          /** The published bot below which the text appears. */
          hmOrderId?: string;
          hmOrderType?: string;
          /** Entry in the bot's feed that the text explains, and the leader's action that it reports: `open`, `invest_in`, … */
          feedId?: string;
          action?: string;
          /** Initial picture, such as a poster. */
          picture?: PickedPicture;
        }
      | undefined;
  }
}
