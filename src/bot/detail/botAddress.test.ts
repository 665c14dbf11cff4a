/*
 * Checks through one table how a page name and its link parameters become a bot's id, type and
 * initial tab, and which links yield nothing.
 */
import { expect, test } from 'vitest';
import { parseBotAddress } from './botAddress';

// `gridV4FuturesDetail` has a default type, so its empty address fails only for want of an id.
test.each([
  ['gridProDetail', { orderId: '7', orderType: 'twap' }, { id: '7', type: 'twap', tab: 'report' }],
  ['SmartRebalanceDetail', { orderId: '7' }, { id: '7', type: 'smart_rebalance', tab: 'report' }],
  [
    'EnhancedAipOrderDetail',
    { hm_order_id: '7', initialRouteName: 'transaction' },
    { id: '7', type: 'enhanced_aip', tab: 'records' },
  ],
  ['gridProDetail', { orderId: '7', orderType: 'no such kind' }, undefined],
  ['gridV4FuturesDetail', {}, undefined],
  ['gridV4FuturesDetail', { orderId: '7/../8' }, undefined],
])('reads the bot from the address %s %j', (page, address, subject) => {
  expect(parseBotAddress(page, address)).toEqual(subject);
});
