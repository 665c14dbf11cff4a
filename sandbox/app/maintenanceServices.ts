// Simulates the service for maintenance notices.

import { ok } from '../core/envelope';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service } from '../core/service';

interface Notice {
  id: number;
  content: string;
  link: string;
}

/** Maintenance notices, by their location in the app. */
const noticesIn = oncePerWorld(() => ({ latestId: 31, places: new Map<number, Notice>() }));

const noticeService: Service = {
  hosts: ['publicApiHost'],
  register: (app, world) => {
    app.get('/maintenance/list', () => ok({ location_map: Object.fromEntries(noticesIn(world).places) }));
  },
};

interface Announcement {
  location: number;
  content?: string;
  link?: string;
}

/**
 * Sandbox switch for maintenance notices on futures (1), spot (2), deposits (3), withdrawals (4), transfers (5) or the card
 * (6): `{ "location": 2, "content": "Back at 18:00." }`. Without content, it removes the notice.
 */
const maintenanceSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const properties = {
      location: { type: 'integer', minimum: 1, maximum: 6 },
      content: { type: 'string' },
      link: { type: 'string' },
    };
    const schema = {
      body: { type: 'object', required: ['location'], additionalProperties: false, properties },
    };
    app.post<{ Body: Announcement }>('/maintenance', { schema }, ({ body }) => {
      const { location, content, link = '' } = body;
      const notices = noticesIn(world);
      // Each notice needs a new id, as the app hides those that the user has closed.
      if (content) notices.places.set(location, { id: (notices.latestId += 1), content, link });
      else notices.places.delete(location);
      return body;
    });
  },
};

export const maintenanceServices: Service[] = [noticeService, maintenanceSwitch];
