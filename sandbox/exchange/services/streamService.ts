// Simulates the private streams of signed-in users.

import { accountOf } from '../../account/signIns';
import type { Service } from '../../core/service';
import { exchangeOf } from '../exchange';

/** Milliseconds between updates of the exchange, from the first connection on. */
const period = 250;

/** Private streams of signed-in users: one with all updates, and one with bots only. */
export const accountStreamService: Service = {
  hosts: ['TRADE_ORDERS'],
  register: (app, world) => {
    let stop: (() => void) | undefined;
    app.addHook('onClose', (_app, done) => {
      stop?.();
      done();
    });
    for (const [path, join] of [
      ['/stream', 'join'],
      ['/orders', 'joinBots'],
    ] as const)
      app.get<{ Querystring: { tk?: string } }>(path, { websocket: true }, (socket, { query }) => {
        const account = accountOf(world, query.tk);
        if (!account) return socket.close(4001, 'token expired');
        const exchange = exchangeOf(world);
        stop ??= world.clock.every(period, () => exchange.catchUp());
        return exchange.stream[join](account.userId, socket);
      });
  },
};
