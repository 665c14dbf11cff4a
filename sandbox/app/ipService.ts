// Simulates the service that locates IP addresses.

import { ok } from '../core/envelope';
import type { Service } from '../core/service';

/** Location of an IP address. The sandbox locates all users in Japan. */
export const ipService: Service = {
  hosts: ['publicApiHost'],
  register: (app, { clock }) => {
    app.get('/ip/available/', () =>
      ok({ location: { country_code: 'JP', region_code: '13', time: clock.now() } }),
    );
    app.get('/ip/locale/', () => ok({ country_code: 'JP' }));
  },
};
