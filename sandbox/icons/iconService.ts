import { createReadStream, existsSync } from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';
import type { Service } from '../core/service';

const icons = path.join(
  path.dirname(createRequire(import.meta.url).resolve('cryptocurrency-icons/package.json')),
  '128/color',
);

/** The pictures of coins, as far as a free collection has them. */
export const iconService: Service = {
  hosts: ['iconHost'],
  register: (app) => {
    app.get<{ Params: { name: string } }>('/coin/:name', ({ params }, reply) => {
      const [, coin] = /^([a-z\d]+)_3x\.png$/.exec(params.name) ?? [];
      const file = path.join(icons, `${coin}.png`);
      if (!coin || !existsSync(file)) return reply.code(404).send();
      return reply.type('image/png').header('Cache-Control', 'max-age=86400').send(createReadStream(file));
    });
  },
};
