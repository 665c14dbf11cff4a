import { firstValueFrom, map, type Observable } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { reportPostOutcome } from '@/community/reactions/errorTexts';
import { type Data, toOptionalId, toRecordList, toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';
import { hosts, omitEmptyFields, sendChange, sendQuery } from '@/network/request/requests';
import type { BotReference } from './publishedBot';

interface CommentChoice {
  text: string;
  /** Id of an action in the bot's feed, such as a deposit, that the leader explains. Omit it for other comments. */
  about?: string;
}

interface PostOptions extends Pick<CommentChoice, 'about'> {
  /** Uploads the pictures and emits their addresses. */
  pictures?: Observable<string[]>;
}

/**
 * Looks for the comment in the bot's discussion. Called if the response to the request was lost, so that the user doesn't post the
 * comment twice.
 */
const findSentComment = (botId: string, { text, about }: CommentChoice, sent: SentRequest) =>
  sendQuery(`${hosts().kolFApi}/order_discuss_list`, { hm_order_id: botId }).pipe(
    map((response) => {
      const entries = toRecordList(toRecordOrEmpty(response).list).map((entry): Data => ({
        ...entry,
        feed_id: toOptionalId(entry.feed_id),
        create_time: toTimestamp(entry.create_time),
      }));
      // The explanation of an action creates no entry: the server adds the text to the existing entry of the action.
      if (about) return entries.find(({ feed_id, content }) => feed_id === about && content === text);
      return findCreatedRecord(
        entries,
        sent,
        { id: 'feed_id', requestId: 'client_order_id', time: 'create_time' },
        { user_id: accountInfo.read().userId, content: text },
      );
    }),
  );

/** Posts a comment on a published bot. */
export const postComment = (
  { id, type }: BotReference,
  text: string,
  { about, pictures }: PostOptions = {},
) =>
  change({
    lockKey: `community/bot/${id}`,
    kind: 'bot.say',
    choice: { text, about },
    precondition: noPrecondition('sends a message'),
    steps: async (choice, { send }) => {
      const images = pictures && (await firstValueFrom(pictures));
      return send(
        (requestId) =>
          sendChange(
            `${hosts().kolFApi}/order_feed`,
            {
              hm_order_id: id,
              hm_order_type: type,
              content: choice.text,
              ...omitEmptyFields({ images, feed_id: choice.about }),
            },
            { once: requestId },
          ),
        (sent) => findSentComment(id, choice, sent),
      );
    },
    onOutcome: reportPostOutcome(),
  });
