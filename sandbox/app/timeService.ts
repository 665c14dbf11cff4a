// Simulates the service for the server time.

import { ok } from '../core/envelope';
import type { Service } from '../core/service';

/** Server time in milliseconds, by which the app corrects its clock. */
export const timeService: Service = {
  hosts: ['publicApiHost'],
  register: (app, { clock }) => {
    app.get('/timestamp/', () => ok({ timestamp: clock.now() }));
  },
};
