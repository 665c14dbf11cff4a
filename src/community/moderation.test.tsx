/*
 * Checks `deletePermissionFor` against a table of cases; it gets ids and rights as arguments, so
 * neither a signed-in user nor a response has to be mocked.
 */
import { expect, test } from 'vitest';
import { deletePermissionFor } from './moderation';

const deletes = { feed_delete: true };
const bans = { feed_delete: true, feed_delete_for_ban_user: true };

// Columns: title, author of the text, signed-in user, that user's rights, and the resulting `DeletePermission`.
test.each([
  ["a guest can't delete", '7', undefined, bans, 'no'],
  ["a user can't delete the texts of others", '7', '8', {}, 'no'],
  ['the right to ban alone is not enough', '7', '8', { feed_delete_for_ban_user: true }, 'no'],
  ['a moderator can delete', '7', '8', deletes, 'moderator'],
  ['a moderator with the right to ban can also ban', '7', '8', bans, 'moderatorWithBan'],
  ['authors can delete their own texts', '8', '8', {}, 'own'],
  ['moderators delete their own texts as authors', '8', '8', bans, 'own'],
  ["texts without an author can't be deleted", '', '8', {}, 'no'],
] as const)('%s', (_, author, user, rights, deleting) => {
  // Authorship is decided before rights: author `8` with `bans` yields `own`, not
  // `moderatorWithBan`.
  expect(deletePermissionFor(author, user, rights)).toBe(deleting);
});
