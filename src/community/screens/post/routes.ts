import type { ContentType, Post } from '@/community/posts/post';

declare module '@/base/route/params' {
  interface RouteParams {
    IdeaDetailPage: {
      /** `order_feed`: an entry below a published bot. */
      type: ContentType | 'order_feed';
      contentId: string;
      /** The post as already loaded by the calling page. Shown while loading, and the only version that guests can see. */
      post?: Post;
    };
  }
}
