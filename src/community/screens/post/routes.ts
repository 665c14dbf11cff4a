import type { ContentType, Post } from '@/community/posts/post';

declare module '@/base/route/params' {
  interface RouteParams {
    IdeaDetailPage: {
      /** `order_feed`: it stands below a published bot. */
      type: ContentType | 'order_feed';
      contentId: string;
      /** Whoever has it hands it over: it fills the first moment, and guests get no other. */
      post?: Post;
    };
  }
}
