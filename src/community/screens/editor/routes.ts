import type { PickedPicture } from '@/component/picture/pickPictures';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Without a bot, a post for everybody is written. */
    ContentPostPage:
      | {
          /** The published bot of which something is said. */
          hmOrderId?: string;
          hmOrderType?: string;
          /** The entry of what its leader has done, and what that was: `open`, `invest_in`, … */
          feedId?: string;
          action?: string;
          /** With which the post begins: a poster. */
          picture?: PickedPicture;
        }
      | undefined;
  }
}
