import { expect, test } from 'vitest';
import { createBot, ended } from './botCardForTests';
import { pageOfBot } from './pageOfBot';

// The last column is `botDetailParams`, the link to a public page. Most types link to the copied bot while the copy is running.
// "FUTURES_MOON" grids have no public page. Lending bots and grids of the category "eb" have one of their own.
const copy = { copy_type: 'copy_trade', copy_from: '5' };
const leaderPage = { hmOrderId: '5', defaultIndex: 1 };
test.each([
  ['grid_v5', {}, {}, 'gridProDetail', undefined],
  ['grid_v5', {}, copy, 'gridProDetail', { ...leaderPage, followOrderId: '7' }],
  ['grid_v5', {}, { ...copy, ...ended }, 'gridProDetail', undefined],
  ['future_grid_v4', { cate_type: 'FUTURES_MOON' }, copy, 'gridV4FuturesDetail', undefined],
  ['gridV4', { cate_type: 'eb' }, ended, 'gridProDetail', { pageName: 'EBBotFeedDetail' }],
  ['copy_bot', {}, { ...copy, ...ended }, 'AutoCopyBotOrderDetail', leaderPage],
  ['smart_rebalance', {}, copy, 'SmartRebalanceDetail', leaderPage],
  ['bitfinex_certificate', {}, {}, 'BitfinexLendingOrderDetail', { hmOrderId: '7', subOrderId: '7' }],
])('opens the right page for a %s %o %o', (type, data, more, name, link) => {
  const page = pageOfBot(createBot(type, data, more));
  expect(page.name).toBe(name);
  expect({ botDetailParams: undefined, ...page.params }).toMatchObject({ botDetailParams: link });
});
