/*
 * Joins the sign-in check, the writing sheet and the comment request. `withSignInCheck` returns a
 * function, which is called at once here, so callers just call `openCommentSheet`.
 */
import { $st } from '@/base/texts/translate';
import { isolatedName } from '@/community/people/isolatedName';
import { type Comment, writeComment } from '@/community/reactions/comments';
import type { Topic } from '@/community/reactions/targets';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { openWriteSheet } from './openWriteSheet';

/** Opens the sheet for a new comment, or for a reply to `repliedComment`. */
export const openCommentSheet = (topic: Topic, repliedComment?: Comment, onWritten?: () => void) =>
  withSignInCheck(() =>
    openWriteSheet({
      title: repliedComment
        ? $st('community_answer_to', {
            name: isolatedName(repliedComment.author.name) || $st('community_somebody'),
          })
        : $st('community_write'),
      label: $st('feed_comment_input_default_placeholder'),
      send: async (text) => {
        // Without `repliedComment` the id is undefined, which makes it a new comment.
        const outcome = await writeComment(topic, text, repliedComment?.id);
        if (outcome.status === 'accepted') onWritten?.();
        // The sheet needs this outcome: unless it is accepted, it stays open and keeps the text.
        return outcome;
      },
    }),
  )();
