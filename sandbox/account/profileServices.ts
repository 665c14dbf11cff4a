// Simulates the services for nicknames and avatars.

import { fail, ok } from '../core/envelope';
import { oncePerWorld } from '../core/oncePerWorld';
import { maxImageSize, readPicture, type UploadedImage } from '../core/readPicture';
import type { Service, World } from '../core/service';
import { withUser } from './withUser';

interface Avatar extends UploadedImage {
  path: string;
}

/**
 * Keeps one avatar per user id, so a new upload replaces the previous picture.
 */
const avatarsIn = oncePerWorld(() => new Map<string, Avatar>());

/** Path of a user's avatar; empty without one. */
export const headPathOf = (world: World, userId: string): string => avatarsIn(world).get(userId)?.path ?? '';

/** Changes the nickname and the avatar. */
const profileService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    app.post(
      '/user/update_nickname',
      withUser(world, (account, body: { nickname?: string }) => {
        // Trimming comes before the length check: a name of spaces counts as empty, while 20
        // letters with spaces around them are accepted.
        const nickname = String(body.nickname ?? '').trim();
        if (!nickname || nickname.length > 20) return fail(-1, 'A nickname has 1 to 20 characters');
        account.nickname = nickname;
        return ok({});
      }),
    );
    // The limit covers the whole request body, and Fastify rejects a larger one before the handler
    // runs.
    app.post(
      '/user/update_avatar',
      { bodyLimit: maxImageSize },
      withUser(world, ({ userId }, body: { image?: string }) => {
        const picture = readPicture(body.image);
        if (!picture) return fail(-1, 'This is not a picture');
        // User 7 at clock time 1000 gets `users/7/1000`, which has to keep matching the route
        // `/users/:userId/:time` below.
        const path = `users/${userId}/${world.clock.now()}`;
        avatarsIn(world).set(userId, { ...picture, path });
        return ok({ head_path: path });
      }),
    );
  },
};

/**
 * The arc spans 64 units, twice its radius of 32, from x = 16 to x = 80. This makes it a half
 * ellipse centred under the head at x = 48.
 */
const defaultAvatar = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">
<rect width="96" height="96" fill="#dfe3eb"/><circle cx="48" cy="38" r="16" fill="#9aa0aa"/>
<path d="M16 88a32 26 0 0 1 64 0z" fill="#9aa0aa"/></svg>`;

const avatarService: Service = {
  hosts: ['avatarHost'],
  register: (app, world) => {
    // For users without an avatar.
    app.get('/default/avatar.svg', (_request, reply) => reply.type('image/svg+xml').send(defaultAvatar));
    // The time only gives each new avatar another URL.
    app.get<{ Params: { userId: string; time: string } }>('/users/:userId/:time', ({ params }, reply) => {
      // Looks up the user id alone, so an older URL of the same user returns the newest picture.
      const avatar = avatarsIn(world).get(params.userId);
      if (!avatar) return reply.code(404).send();
      return reply.type(avatar.type).send(avatar.bytes);
    });
  },
};

export const profileServices: Service[] = [profileService, avatarService];
