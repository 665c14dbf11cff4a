/*
 * Opens the writing sheet for a comment, wrapped in `forUsers`, and passes the entered text to
 * `writeComment`. The outcome goes back to the sheet, which closes or stays open accordingly.
 */
import { $st } from '@/base/texts/translate';
import { quoted } from '@/community/people/quoted';
import { type Comment, writeComment } from '@/community/reactions/comments';
import type { Topic } from '@/community/reactions/targets';
import { forUsers } from '@/community/views/forUsers';
import { openWriting } from './openWriting';

/** Opens the sheet for a new comment, or for a reply to `answered`. */
export const writeOn = (topic: Topic, answered?: Comment, onWritten?: () => void) =>
  forUsers(() =>
    openWriting({
      title: answered
        ? $st('community_answer_to', { name: quoted(answered.author.name) || $st('community_somebody') })
        : $st('community_write'),
      label: $st('feed_comment_input_default_placeholder'),
      send: async (text) => {
        const end = await writeComment(topic, text, answered?.id);
        // Runs while the sheet is still open, as the sheet awaits the result returned below.
        if (end.end === 'accepted') onWritten?.();
        return end;
      },
    }),
  )();
