// Simulates the analytics services that receive the app's reports.

import { createHash } from 'node:crypto';
import type { Service } from '../core/service';

const maxEntries = 1000;

/** Stores the reports of the app. Tests can read them. */
export const reportService: Service = {
  hosts: ['reportHost'],
  register: (app) => {
    const entries: unknown[] = [];
    app.post('/entries', ({ body }) => {
      if (Array.isArray(body)) entries.push(...body);
      entries.splice(0, entries.length - maxEntries);
      return {};
    });
    app.get('/entries', () => entries);
    // How the user came to install the app: not through an advertisement.
    app.get('/conversion', () => ({ media_source: 'organic' }));
    // Invitation codes of partners that the app must hide from the users they invited.
    app.get('/config', () => ({ hide_info_referrals: [] }));
  },
};

/** Identifies a phone by its device id. */
export const fingerprintService: Service = {
  hosts: ['fingerprintHost'],
  register: (app) => {
    app.post<{ Body: { device_id?: string } }>('/visitor', ({ body }) => {
      const visitorId = createHash('md5')
        .update(body.device_id ?? '')
        .digest('hex');
      return { code: 0, data: { visitorId } };
    });
  },
};
