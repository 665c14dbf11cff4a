import { useMemo } from 'react';
import { map } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { basisNotDeclared } from '@/change/basis';
import { useRefetchAfterChange } from '@/change/busy';
import { change } from '@/change/change';
import { findCreatedRecord } from '@/change/recovery/findCreatedRecord';
import { type Person, toPerson } from '@/community/people/person';
import { type Paged, usePagedList } from '@/component/list/usePagedList';
import {
  countOf,
  type Data,
  dataOf,
  defineRecord,
  id as idField,
  recordsOf,
  requireList,
  text as textField,
  textOf,
  time,
  timeOf,
} from '@/network/answer/fields';
import { askWithOptionalAuth, given, hosts, sendChange } from '@/network/request/ask';
import { isRecord, onceEach } from '@/network/values';
import { reportPostOutcome } from './errorTexts';
import { type Liked, likedOf } from './likes';
import { namesOf, type Topic } from './targets';

export interface Comment {
  id: string;
  author: Person;
  text: string;
  /** Milliseconds. */
  time: number;
  liked: Liked;
  /** Whom it answers, where it does. */
  answered?: string;
}

export const toComment = (record: Data): Comment => {
  const { comment_id, user_id, content, create_time, reply_to } = record;
  return {
    id: textOf(comment_id) ?? '',
    author: toPerson(record, user_id),
    text: textOf(content) ?? '',
    time: timeOf(create_time),
    liked: likedOf(record),
    answered: isRecord(reply_to) ? (textOf(reply_to.nickname) ?? '') : undefined,
  };
};

const pageSize = 20;
const askPage = (topic: Topic, page: number) =>
  askWithOptionalAuth(`${hosts().kolCApi}/comment_list`, {
    ...namesOf(topic),
    page,
    page_size: pageSize,
  });

/** The thing that a new or deleted comment changes: lists and counts of it are then read anew. */
const thingOf = ({ kind, id }: Topic) => `community/${kind}/${id}`;

/** The newest first. */
export const useComments = (topic: Topic, isVisible: boolean): Paged<Comment> => {
  const pages = usePagedList<Comment, number>({
    key: ['community', 'comments', topic.kind, topic.id],
    ask: (page = 1) =>
      askPage(topic, page).pipe(
        map((answer) => {
          const rows = recordsOf(dataOf(answer).list).map(toComment);
          // Where nobody says how many there are, a full page may not be the last one.
          const total = countOf(dataOf(answer).total) ?? page * pageSize + (rows.length < pageSize ? 0 : 1);
          return { rows, next: page * pageSize < total ? page + 1 : undefined };
        }),
      ),
    enabled: isVisible,
  });
  useRefetchAfterChange('community/', pages.refresh);
  const { listData } = pages;
  return { ...pages, listData: useMemo(() => listData && onceEach(listData, ({ id }) => id), [listData]) };
};

const readSent = defineRecord({
  comment_id: idField(),
  client_order_id: textField(),
  create_time: time(),
  user_id: textField(),
  content: textField(),
});

/** `answered`: the comment that it answers. */
export const writeComment = (topic: Topic, text: string, answered?: string) =>
  change({
    lockKey: thingOf(topic),
    what: 'community.comment',
    choice: { text, answered },
    basis: basisNotDeclared,
    steps: (choice, { send }) =>
      send(
        (once) =>
          sendChange(
            `${hosts().kolCApi}/comment`,
            {
              ...namesOf(topic),
              content: choice.text,
              ...given({ reply_comment_id: choice.answered }),
            },
            { once },
          ),
        (sent) =>
          askPage(topic, 1).pipe(
            map((answer) =>
              findCreatedRecord(
                requireList(answer, 'list').map(readSent),
                sent,
                { id: 'comment_id', ownId: 'client_order_id', time: 'create_time' },
                { user_id: accountInfo.read().userId, content: choice.text },
              ),
            ),
          ),
      ),
    tell: reportPostOutcome(),
  });
