// Simulates the service for shortcuts on the home page.

import { oncePerWorld } from '../core/oncePerWorld';
import type { Service } from '../core/service';
import { authenticatedRoute } from '../exchange/services/authenticatedRoute';
import { type JsonObject, jsonObjectsIn } from '../market/wire';

const shortcutsIn = oncePerWorld(() => new Map<string, JsonObject[]>());

/** Shortcuts on the home page, as selected by the user. `kingkong` is the server's name for them. */
export const shortcutService: Service = {
  hosts: ['balanceApiHostV2'],
  register: (app, world) => {
    // Error code of this host for expired tokens.
    const expired = 40101632;
    const shortcutsOf = (userId: string) => {
      const kingkong_config = shortcutsIn(world).get(userId);
      return kingkong_config ? { kingkong_config } : {};
    };
    app.get(
      '/kingkong',
      authenticatedRoute(world, ({ userId }) => shortcutsOf(userId), expired),
    );
    app.post(
      '/kingkong',
      authenticatedRoute(
        world,
        // Without a list, deletes the selection: the app then shows its default shortcuts.
        ({ userId, body }) => {
          const byTag = new Map(
            jsonObjectsIn(body.kingkong_config).map((shortcut) => [shortcut.tag, shortcut]),
          );
          if (body.kingkong_config) shortcutsIn(world).set(userId, [...byTag.values()]);
          else shortcutsIn(world).delete(userId);
          return shortcutsOf(userId);
        },
        expired,
      ),
    );
  },
};
