import { forkJoin } from 'rxjs';
import { postComment } from '@/bot/published/postComment';
import type { BotReference } from '@/bot/published/publishedBot';
import { type Attachment, postContent } from '@/community/posts/postContent';
import { uploadPicture } from '@/community/posts/uploadPicture';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { toRecordOrEmpty } from '@/network/answer/fields';

/** A post, with at most one picture; or, with `bot`, a comment on a published bot, without title and attachments. */
interface Draft {
  title: string;
  text: string;
  pictures: readonly PickedPicture[];
  attached: readonly Attachment[];
  bot?: BotReference;
  /** Id of the entry in the bot's feed that the text explains. */
  feedId?: string;
}

/** Publishes a draft. Resolves to the id of the new post or comment, or undefined if it wasn't accepted. */
export const publishDraft = async ({
  bot,
  feedId,
  pictures,
  ...draft
}: Draft): Promise<string | undefined> => {
  const outcome = bot
    ? await postComment(bot, draft.text.trimEnd(), {
        about: feedId,
        pictures: pictures.length ? forkJoin(pictures.map(uploadPicture)) : undefined,
      })
    : await postContent({ ...draft, picture: pictures[0] });
  if (outcome.status !== 'accepted') return undefined;
  return String(toRecordOrEmpty(outcome.reply)[bot ? 'feed_id' : 'content_id']);
};
