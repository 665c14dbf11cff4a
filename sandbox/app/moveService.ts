// Simulates the notice for users in the United States.

import type { Service } from '../core/service';
import { day } from '../core/spans';
import { originOf } from '../exchange/services/authenticatedRoute';

const month = 30 * day;

/** Notice for users in the United States, who have to move to a regional edition. */
export const moveService: Service = {
  hosts: ['CONFIG_HOST'],
  register: (app, { clock }) => {
    // In milliseconds. Accounts that have to move are closed at this time.
    const end_time = Math.floor(clock.now()) + month;
    app.get('/move_us_config.json', (request) => ({
      download_url: `${originOf(request)}/webHost/regional-edition`,
      end_time,
      title: { en: 'Your account moves', de: 'Ihr Konto zieht um' },
      content: {
        en: 'Users in the United States get an edition of their own. End what still runs, and sell the coins that it does not have.',
        de: 'Für die USA gibt es eine eigene Ausgabe. Beenden Sie, was noch läuft, und verkaufen Sie Coins, die es dort nicht gibt.',
      },
    }));
  },
};
