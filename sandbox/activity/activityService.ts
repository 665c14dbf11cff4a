import { ok } from '../core/envelope';
import type { Service } from '../core/service';

/** The offers that are on now. */
export const activityService: Service = {
  hosts: ['expressApiHost'],
  register: (app) => {
    app.get('/activity/tags', () => ok({ list: [{ type: 'earn', id: 1, text: 'New' }] }));
  },
};
