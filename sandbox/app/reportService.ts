import { createHash } from 'node:crypto';
import type { Service } from '../core/service';

const most = 1000;

/** Takes what the app reports of itself, and gives it back to whoever looks. */
export const reportService: Service = {
  hosts: ['reportHost'],
  register: (app) => {
    const entries: unknown[] = [];
    app.post('/entries', ({ body }) => {
      if (Array.isArray(body)) entries.push(...body);
      entries.splice(0, entries.length - most);
      return {};
    });
    app.get('/entries', () => entries);
    app.get('/conversion', () => ({ media_source: 'organic' }));
    app.get('/config', () => ({ hide_info_referrals: [] }));
  },
};

/** Knows a phone again by what it tells of itself. */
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
