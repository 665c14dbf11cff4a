import type { PickedPicture } from '@/component/picture/pickPictures';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Without a bot, the page writes a normal post. */
    ContentPostPage:
      | {
          /** The published bot below which the text appears. */
          hmOrderId?: string;
          hmOrderType?: string;
          /** The entry for the leader's action, and the action itself: `open`, `invest_in`, … */
          feedId?: string;
          action?: string;
          /** Initial picture, such as a poster. */
          picture?: PickedPicture;
        }
      | undefined;
  }
}
