// Simulates the roles and rights of the community's members.

import { friendId } from '../account/accounts';
import { demoUserId } from '../core/demoAccount';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service, World } from '../core/service';

/** The app lists the same names in `defaultPermissionInfo`. */
const moderatorRights = [
  'feed_home_page',
  'feed_delete',
  'feed_push_hot',
  'feed_push_hot_comment',
  'bot_push_top',
  'push_comment_to_top',
  'bot_push_hide',
  'feed_delete_for_ban_user',
  'new_home_kol_feed_push',
  'new_home_kol_trading_bot_push',
  'community_push_top',
  'symbol_discuss_push_top',
] as const;
type Right = (typeof moderatorRights)[number];

interface UserRole {
  isExpert?: boolean;
  rights?: readonly Right[];
  /** A moderator has stopped this user from writing. */
  isFrozen?: boolean;
  /** Can't write either, but gets another error code than a frozen user. */
  isBanned?: boolean;
}

const userRoles = oncePerWorld(
  () => new Map<string, UserRole>([[friendId, { isExpert: true, rights: moderatorRights }]]),
);

/** Role, moderation rights and restrictions of a user. */
export const userRoleOf = (world: World, userId: string): UserRole => userRoles(world).get(userId) ?? {};

export const changeUserRole = (world: World, userId: string, change: UserRole) =>
  userRoles(world).set(userId, { ...userRoleOf(world, userId), ...change });

export const hasRight = (world: World, userId: string, right: Right) =>
  userRoleOf(world, userId).rights?.includes(right) === true;

/** Sandbox switch: changes the demo user's role, such as `{ "isExpert": true, "rights": ["feed_delete"], "isBanned": true }`. */
export const roleSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const flag = { type: 'boolean' };
    const rights = { type: 'array', items: { enum: moderatorRights } };
    const properties = { isExpert: flag, isFrozen: flag, isBanned: flag, rights };
    app.post<{ Body: UserRole }>(
      '/community/standing',
      { schema: { body: { type: 'object', additionalProperties: false, properties } } },
      ({ body }) => {
        changeUserRole(world, demoUserId, body);
        return userRoleOf(world, demoUserId);
      },
    );
  },
};
