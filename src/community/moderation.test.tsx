import { expect, test } from 'vitest';
import { deletingBy } from './moderation';

const deletes = { feed_delete: true };
const bans = { feed_delete: true, feed_delete_for_ban_user: true };

test.each([
  ['a guest', '7', undefined, bans, 'no'],
  ['a reader', '7', '8', {}, 'no'],
  ['who may only ban', '7', '8', { feed_delete_for_ban_user: true }, 'no'],
  ['a moderator', '7', '8', deletes, 'other'],
  ['a strict one', '7', '8', bans, 'strict'],
  ['the author', '8', '8', {}, 'own'],
  ['the author, though they moderate', '8', '8', bans, 'own'],
  ['whose author is not told', '', '8', {}, 'no'],
] as const)('what %s may do to a text', (_, author, user, rights, deleting) => {
  expect(deletingBy(author, user, rights)).toBe(deleting);
});
