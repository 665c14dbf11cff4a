import type { Service } from '../core/service';
import { authenticatedRoute } from '../exchange/services/authenticatedRoute';
import { type Item, jsonObjectsIn } from '../market/wire';
import { oncePerWorld } from '../user/oncePerWorld';

const choices = oncePerWorld(() => new Map<string, Item[]>());

/** Shortcuts on the home page, as chosen by the user. Without a choice, the app shows its default ones. */
export const shortcutService: Service = {
  hosts: ['balanceApiHostV2'],
  register: (app, world) => {
    const expired = 40101632;
    const choiceOf = (userId: string) => {
      const kingkong_config = choices(world).get(userId);
      return kingkong_config ? { kingkong_config } : {};
    };
    app.get(
      '/kingkong',
      authenticatedRoute(world, ({ userId }) => choiceOf(userId), expired),
    );
    app.post(
      '/kingkong',
      authenticatedRoute(
        world,
        ({ userId, body }) => {
          const byTag = new Map(
            jsonObjectsIn(body.kingkong_config).map((shortcut) => [shortcut.tag, shortcut]),
          );
          if (body.kingkong_config) choices(world).set(userId, [...byTag.values()]);
          else choices(world).delete(userId);
          return choiceOf(userId);
        },
        expired,
      ),
    );
  },
};
