import type { Service } from '../core/service';

/** The configuration files. The hosts file names no service: the app goes on with the addresses of its build. */
export const configService: Service = {
  hosts: ['configHost', 'CONFIG_HOST'],
  register: (app) => {
    app.get('/host_config.json', () => ({ version: 1 }));
    // No bot is advertised.
    app.get('/bot_banners.json', () => ({}));
  },
};
