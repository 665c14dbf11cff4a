import { accountOf } from '../../account/signIns';
import type { Service } from '../../core/service';
import { exchangeOf } from '../exchange';

/** How often the exchange looks what is due, while somebody listens. */
const period = 250;

/** The one private stream of a signed-in user. */
export const accountStreamService: Service = {
  hosts: ['TRADE_ORDERS'],
  register: (app, world) => {
    let timer: NodeJS.Timeout | undefined;
    app.addHook('onClose', (_app, done) => {
      clearInterval(timer);
      done();
    });
    app.get<{ Querystring: { tk?: string } }>('/stream', { websocket: true }, (socket, { query }) => {
      const account = accountOf(world, query.tk);
      if (!account) return socket.close(4001, 'token expired');
      const exchange = exchangeOf(world);
      timer ??= setInterval(() => exchange.catchUp(), period);
      return exchange.stream.join(account.userId, socket);
    });
  },
};
