import { ok } from '../core/envelope';
import type { Service } from '../core/service';

export const timeService: Service = {
  hosts: ['publicApiHost'],
  register: (app, { clock }) => {
    app.get('/timestamp/', () => ok({ timestamp: clock.now() }));
  },
};
