import type { Service } from '../../core/service';
import { pageOf } from '../pages';
import { type Asked, authenticatedRoute, once } from './authenticatedRoute';
import {
  changeGroup,
  createGroup,
  dissolveGroup,
  groupIn,
  groupToWire,
  type OrderGroup,
} from './orderGroups';

const change = (action: string, make: (asked: Asked) => OrderGroup) => (asked: Asked) =>
  once(asked, { action, ...asked.params }, () => {
    const { id } = make(asked);
    return { hm_order_id: id, group_id: id };
  });

/** Ends all bots of a group that still run. */
const close = (asked: Asked): OrderGroup => {
  const group = groupIn(asked);
  const { exchange, userId, body } = asked;
  for (const { id, status } of group.members)
    if (status === 'open') exchange.holdings.act(userId, id, 'cancel', body);
  group.closeTime = exchange.events.now();
  return group;
};

/** Bots that their user has put together. */
export const orderGroupService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, world) => {
    const post = (path: string, answer: (asked: Asked) => unknown) =>
      app.post(`/order_group/${path}`, authenticatedRoute(world, answer));
    post('', change('group', createGroup));
    post(':id/update/', change('update group', changeGroup));
    post(':id/rename/', change('rename group', changeGroup));
    post(':id/cancel/', change('close group', close));
    post(':id/dissolve/', (asked) =>
      once(asked, { action: 'dissolve group', ...asked.params }, () => {
        dissolveGroup(asked);
        return {};
      }),
    );
    app.get(
      '/order_group/:id/',
      authenticatedRoute(world, (asked) => groupToWire(asked.exchange, groupIn(asked))),
    );
    app.get(
      '/order_group/:id/orders/',
      authenticatedRoute(world, (asked) => {
        const { exchange, query } = asked;
        const isRunning = query.status !== 'finished';
        const members = groupIn(asked).members.filter(({ status }) => (status === 'open') === isRunning);
        const { results, next_page_token } = pageOf(members, query);
        return { results: results.map(exchange.holdings.toWire), next_page_token };
      }),
    );
  },
};
