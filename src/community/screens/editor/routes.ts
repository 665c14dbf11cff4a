import type { PickedPicture } from '@/component/picture/pickPictures';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Without a bot, the page writes a normal post. */
    ContentPostPage:
      | {
          /** The published bot below which the text appears. */
          hmOrderId?: string;
          hmOrderType?: string;
          /** Entry in the bot's feed that the text explains. */
          feedId?: string;
          /** The leader's action in that entry, in upper or lower case: `create`, `open`, `close` or `invest_in`. */
          action?: string;
          /** Initial picture, such as a poster. */
          picture?: PickedPicture;
        }
      | undefined;
  }
}
