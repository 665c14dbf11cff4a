import { accountOf } from '../../account/signIns';
import type { Service } from '../../core/service';
import { exchangeOf } from '../exchange';

/** How often the exchange looks what is due, while somebody listens. */
const period = 250;

/** What a signed-in user is told: of everything on one stream, and of bots on one of their own. */
export const accountStreamService: Service = {
  hosts: ['TRADE_ORDERS'],
  register: (app, world) => {
    let timer: NodeJS.Timeout | undefined;
    app.addHook('onClose', (_app, done) => {
      clearInterval(timer);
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
        timer ??= setInterval(() => exchange.catchUp(), period);
        return exchange.stream[join](account.userId, socket);
      });
  },
};
