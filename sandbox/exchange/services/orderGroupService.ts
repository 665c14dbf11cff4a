// Simulates the service for groups of bots.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { pageOf } from '../pages';
import { authenticatedRoute, idempotent, type RequestContext } from './authenticatedRoute';
import {
  changeGroup,
  createGroup,
  dissolveGroup,
  groupIn,
  groupToWire,
  type OrderGroup,
} from './orderGroups';

/** Route for a change of a group. `action` distinguishes changes with the same request id. */
const groupChange =
  (action: string, changeGroupOf: (context: RequestContext) => OrderGroup) => (context: RequestContext) =>
    idempotent(context, { action, ...context.params }, () => {
      const { id } = changeGroupOf(context);
      // Apps list a group like a bot, so its id is also that of an order.
      return { hm_order_id: id, group_id: id };
    });

/** Rejection of bots that are closing already, such as a dual investment that ends with its current term. */
const isClosingError = (error: unknown) => error instanceof RejectedRequestError && error.code === -2011;

/** Closes all running bots of a group. */
const close = (context: RequestContext): OrderGroup => {
  const group = groupIn(context);
  const { exchange, userId, body } = context;
  for (const { id, status } of group.members) {
    if (status !== 'open') continue;
    try {
      exchange.holdings.act(userId, id, 'cancel', body);
    } catch (error) {
      if (!isClosingError(error)) throw error;
    }
  }
  group.closeTime = exchange.events.now();
  return group;
};

export const orderGroupService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    const post = (path: string, handler: (context: RequestContext) => unknown) =>
      app.post(`/order_group/${path}`, authenticatedRoute(world, handler));
    post('', groupChange('group', createGroup));
    post(':id/update/', groupChange('update group', changeGroup));
    post(':id/rename/', groupChange('rename group', changeGroup));
    post(':id/cancel/', groupChange('close group', close));
    // Unlike `cancel`, this keeps the bots running.
    post(':id/dissolve/', (context) =>
      idempotent(context, { action: 'dissolve group', ...context.params }, () => {
        dissolveGroup(context);
        return {};
      }),
    );
    app.get(
      '/order_group/:id/',
      authenticatedRoute(world, (context) => groupToWire(context.exchange, groupIn(context))),
    );
    app.get(
      '/order_group/:id/orders/',
      authenticatedRoute(world, (context) => {
        const { exchange, query } = context;
        const isRunning = query.status !== 'finished';
        const members = groupIn(context).members.filter(({ status }) => (status === 'open') === isRunning);
        const { results, next_page_token } = pageOf(members, query);
        return { results: results.map(exchange.holdings.toWire), next_page_token };
      }),
    );
  },
};
