/*
 * Checks the body that `requestDeletion` passes to `Network.delete$` and the fields from
 * `topicFieldsOf`, for a post and for entries below a bot with and without a type.
 */
import { expect, test, vi } from 'vitest';
import { toBotFeedEntry } from '@/bot/published/actions';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { requestDeletion, type Topic, topicFieldsOf } from './targets';

/** An entry below a published bot. */
const entry = (obj_type?: string) => toBotFeedEntry({ feed_id: 'a', obj_type }).topic;

test.each<[Topic, string | undefined]>([
  [entry('ANY_KIND'), 'ANY_KIND'],
  [entry(), undefined],
  [{ kind: 'post', id: 'a' }, 'COMMUNITY_CONTENT'],
])('sends %o with the type that the server uses', (topic, obj_type) => {
  // No server listens on this port: only the request is checked.
  setDependenciesForTests('http://127.0.0.1:9');
  // The spy records the argument and still runs the real method.
  const deletion = vi.spyOn(Network, 'delete$');
  requestDeletion(topic, { isAllDeleted: false, isSilenced: false });
  // `toEqual` treats an undefined `obj_type` like a missing one.
  expect(deletion.mock.lastCall?.[0].data).toEqual({
    feed_id: 'a',
    ...(obj_type && { obj_type }),
    del_user_comment: false,
    frozen_comment: false,
  });
  expect(topicFieldsOf(topic)).toEqual({ obj_id: 'a', ...(obj_type && { obj_type }) });
});
