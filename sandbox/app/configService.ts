// Simulates the server with the app's configuration files.

import type { Service } from '../core/service';

/** Configuration files. The hosts file names no services, so the app keeps the addresses of its build. */
export const configService: Service = {
  hosts: ['configHost', 'CONFIG_HOST'],
  register: (app) => {
    app.get('/host_config.json', () => ({ version: 1 }));
    // No bot is advertised.
    app.get('/bot_banners.json', () => ({}));
  },
};
