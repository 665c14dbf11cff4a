// Simulates the service for balances and transfers.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { balanceGroupOf, balancesByCoinOf, fullBalancesOf } from '../balances/balances';
import { balancesStatOf } from '../balances/balancesStat';
import { olderBalancesOf } from '../balances/olderBalances';
import { formatMoney, parseMoney } from '../money';
import { authenticatedRoute, type RequestContext } from './authenticatedRoute';
import { missingBalanceParts } from './lateBalances';

/** Ledger accounts by direction of a transfer. Requests call the spot account "bot" and the futures account "trader". */
const accountsByDirection = new Map<unknown, [from: string, to: string]>([
  ['bot-trader', ['spot', 'trader']],
  ['trader-bot', ['trader', 'spot']],
]);

/** Transfers a coin between spot account and futures account. */
const transfer = ({ exchange, userId, body }: RequestContext) =>
  exchange.once(userId, body.client_transfer_id, body, () => {
    const { direction, coin, amount } = body;
    const accounts = accountsByDirection.get(direction);
    if (!accounts) throw new RejectedRequestError(-1, 'unknown direction');
    const requestedAmount = parseMoney(amount);
    if (!requestedAmount || requestedAmount <= 0n) throw new RejectedRequestError(-1, 'invalid amount');
    // Margin in use can't be transferred. The ledger would only check the balance.
    if (direction === 'trader-bot' && requestedAmount > exchange.positions.availableOf(userId, String(coin)))
      throw new RejectedRequestError(-2010, 'insufficient balance');
    const [from, to] = accounts.map((ledgerAccount) => `${userId}/${ledgerAccount}`) as [string, string];
    exchange.ledger.move(
      from,
      to,
      String(coin),
      requestedAmount,
      'transfer',
      String(body.client_transfer_id),
    );
    exchange.tellBalance(userId);
    exchange.positions.pushAccount(userId);
    return { transfer_id: body.client_transfer_id, status: 'COMPLETED' };
  });

/** Balances, and transfers between accounts. Both hosts have the same routes. */
export const balanceService: Service = {
  hosts: ['balanceApiHost', 'balanceApiHostV2'],
  register: (app, world) => {
    // Error code of these hosts for expired tokens.
    const expired = 40101632;
    const get = (path: string, handler: (context: RequestContext) => unknown) =>
      app.get(path, authenticatedRoute(world, handler, expired));
    app.post('/transfer/', authenticatedRoute(world, transfer, expired));
    // Tests can leave out parts of the total, as if the services for these parts responded too late.
    get('/balances_full', ({ exchange, userId, query }) =>
      fullBalancesOf(exchange, userId, missingBalanceParts(world).current, query.app_lang),
    );
    get('/balances_full/detail', ({ exchange, userId, query }) => balanceGroupOf(exchange, userId, query));
    get('/balances_full/history', ({ exchange, userId, query: { days = '30' } }) => ({
      list: exchange
        .dayStartsOf(userId)
        .slice(-Number(days))
        .map(({ time, all }) => ({ time, total_in_usdt: formatMoney(all) })),
    }));
    get('/balances_full/coins', ({ exchange, userId }) => balancesByCoinOf(exchange, userId));
    // With the slash, the path belongs to the older service.
    get('/balances_full/', ({ exchange, userId }) => olderBalancesOf(exchange, userId));
    get('/balances_stat/', ({ exchange, userId }) => balancesStatOf(exchange, userId));
  },
};
