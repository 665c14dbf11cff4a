/*
 * Checks which children `getContainerActiveChildren` returns for a group: it keeps open bots,
 * turns their ids into strings and takes each type from the list by id or, without such a list,
 * from `group_sub_types`.
 */
import { expect, test } from 'vitest';
import { createBot, gridFields } from '@/bot/card/botCardForTests';
import type { Data } from '@/network/answer/fields';
import { getContainerActiveChildren } from './containers';

test('returns only the running bots of a group', () => {
  const children = [
    { hm_order_id: 1, order_status: 'open' },
    { hm_order_id: 2, order_status: 'closed' },
    { hm_order_id: 3, order_status: 'open' },
  ];
  const activeChildrenOf = (more: Data) =>
    getContainerActiveChildren(createBot('order_group', { sub_order_list: children, ...more }));
  expect(activeChildrenOf({ group_sub_types: ['grid'] })).toEqual([
    { hmOrderId: '1', hmOrderType: 'grid' },
    { hmOrderId: '3', hmOrderType: 'grid' },
  ]);
  // If the server lists types by id, bots without one are left out.
  const named = [{ hm_order_id: 3, hm_order_type: 'future_grid_v4' }];
  // Bot 1 is open too, but a single listed type already switches off the common type "grid".
  expect(activeChildrenOf({ group_sub_order_types: named, group_sub_types: ['grid'] })).toEqual([
    { hmOrderId: '3', hmOrderType: 'future_grid_v4' },
  ]);
  expect(getContainerActiveChildren(createBot('grid_v5', gridFields))).toEqual([]);
});
