import { useMemo } from 'react';
import { map } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { useRefetchAfterChange } from '@/change/busy';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type Person, toPerson } from '@/community/people/person';
import { type PagedListState, usePagedList } from '@/component/list/usePagedList';
import {
  type Data,
  defineRecord,
  id as idField,
  requireList,
  text as textField,
  time,
  toOptionalNumber,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { hosts, omitEmptyFields, queryWithOptionalAuth, sendChange } from '@/network/request/requests';
import { isRecord, uniqueBy } from '@/network/values';
import { reportPostOutcome } from './errorTexts';
import { type LikeState, likeStateOf } from './likes';
import { type Topic, topicFieldsOf } from './targets';

export interface Comment {
  id: string;
  author: Person;
  text: string;
  /** Milliseconds. */
  time: number;
  liked: LikeState;
  /** Name of the author to whom this comment replies. Undefined if it isn't a reply, empty if the server omits the name. */
  repliedName?: string;
}

export const toComment = (record: Data): Comment => {
  const { comment_id, user_id, content, create_time, reply_to } = record;
  return {
    id: toOptionalText(comment_id) ?? '',
    author: toPerson(record, user_id),
    text: toOptionalText(content) ?? '',
    time: toTimestamp(create_time),
    liked: likeStateOf(record),
    repliedName: isRecord(reply_to) ? (toOptionalText(reply_to.nickname) ?? '') : undefined,
  };
};

const pageSize = 20;
const queryPage = (topic: Topic, page: number) =>
  queryWithOptionalAuth(`${hosts().kolCApi}/comment_list`, {
    ...topicFieldsOf(topic),
    page,
    page_size: pageSize,
  });

/** Lock key for new comments. Lists and counts reload after any change whose key starts with "community/". */
const lockKeyOf = ({ kind, id }: Topic) => `community/${kind}/${id}`;

/** Comments on a post, or on an entry below a published bot, the newest first. */
export const useComments = (topic: Topic, isVisible: boolean): PagedListState<Comment> => {
  const pages = usePagedList<Comment, number>({
    key: ['community', 'comments', topic.kind, topic.id],
    queryFn: (page = 1) =>
      queryPage(topic, page).pipe(
        map((response) => {
          const rows = toRecordList(toRecordOrEmpty(response).list).map(toComment);
          const total = toOptionalNumber(toRecordOrEmpty(response).total);
          // Without a total, expect another page after a full one.
          const hasMore = total === undefined ? rows.length >= pageSize : page * pageSize < total;
          return { rows, next: hasMore ? page + 1 : undefined };
        }),
      ),
    enabled: isVisible,
  });
  useRefetchAfterChange('community/', pages.refresh);
  const { listData } = pages;
  // New comments move older ones to the next page, which then repeats them.
  return { ...pages, listData: useMemo(() => listData && uniqueBy(listData, ({ id }) => id), [listData]) };
};

/** Fields by which `writeComment` finds its comment after a lost response. Fields to display belong into `toComment`. */
const parseSentComment = defineRecord({
  comment_id: idField(),
  client_order_id: textField(),
  create_time: time(),
  user_id: textField(),
  content: textField(),
});

/** Returns the user's comment if the server has stored it, although its response was lost. */
const findSentComment = (topic: Topic, text: string, sentRequest: SentRequest) =>
  queryPage(topic, 1).pipe(
    map((response) =>
      findCreatedRecord(
        requireList(response, 'list').map(parseSentComment),
        sentRequest,
        // Names of the fields that identify a comment, then the values of the new one.
        { id: 'comment_id', requestId: 'client_order_id', time: 'create_time' },
        { user_id: accountInfo.read().userId, content: text },
      ),
    ),
  );

/** `repliedCommentId`: id of the comment to which the new one replies. */
export const writeComment = (topic: Topic, text: string, repliedCommentId?: string) =>
  change({
    lockKey: lockKeyOf(topic),
    kind: 'community.comment',
    // Don't rename these fields: after an app update, a retry would no longer match its stored request, and could post twice.
    choice: { text, answered: repliedCommentId },
    precondition: noPrecondition('creates a comment'),
    steps: (choice, { send }) =>
      send(
        (requestId) =>
          sendChange(
            `${hosts().kolCApi}/comment`,
            {
              ...topicFieldsOf(topic),
              content: choice.text,
              ...omitEmptyFields({ reply_comment_id: choice.answered }),
            },
            { once: requestId },
          ),
        (sentRequest) => findSentComment(topic, choice.text, sentRequest),
      ),
    onOutcome: reportPostOutcome(),
  });
