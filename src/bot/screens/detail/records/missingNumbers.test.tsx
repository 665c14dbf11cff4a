import { render } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { BotOrderList } from '@/bot/screens/list/BotOrderList';
import { findInventedFigures } from '@/component/page/inventedFiguresForTests';
import { recordsOf } from './recordsOf';

// Renders views while the server omits one value after the other from the responses selected by `from`, except `optional` ones.
exchangeForTests();

test('bot cards show no invented value for a missing one', async () => {
  // `condition` is the trigger price, which a bot may lack. One bot per response is enough, as rendering is slow.
  const list = { from: /tradingBotApiHost\/orders/, optional: /\.condition$/, maxEntries: 1 };
  expect(await findInventedFigures(() => render(<BotOrderList />), list)).toEqual([]);
});

test.each([
  ['trades', 'gridV4'],
  ['rounds', 'martingale'],
  ['rounds', 'futures_martingale'],
  ['rounds', 'smart_copy'],
  ['rebalances', 'smart_rebalance'],
  ['parts', 'aip'],
  ['days', 'fsa'],
  ['income', 'fsa'],
  ['futuresPosition', 'future_grid_v4'],
  ['funding', 'future_grid_v4'],
  ['paidInterest', 'gridLoan'],
  ['receivedInterest', 'bitfinex_certificate'],
])('%s of a %s show no invented value for a missing one', async (key, type) => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  // The oldest bot: newer ones of the demo account may have no records yet, for example while they wait for a start price.
  const [bot] = orders.toSorted((a, b) => a.timestamp - b.timestamp);
  const List = bot && recordsOf(bot).find((section) => section.key === key)?.List;
  if (!List) throw new Error(`No ${type} runs`);
  // Never omits timestamps, as they separate pages and totals.
  const records = { from: new RegExp(`\\b${bot.id}\\b`), optional: /\.timestamp$/ };
  expect(await findInventedFigures(() => render(<List bot={bot} isVisible />), records)).toEqual([]);
  // Without records, no value could be missing.
  expect(document.body.textContent).toMatch(/\d/);
});
