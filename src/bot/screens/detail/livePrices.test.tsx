import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { BotCard } from '@/bot/screens/card/BotCard';
import { showFuturesPause } from '@/bot/screens/change/openers';
import { SheetHost } from '@/component/sheet/SheetHost';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { RoundOrders } from './openOrders/RoundOrders';

exchangeForTests();

const firstBotOf = async (type: string): Promise<ExchangeOrder> => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  const [bot] = orders;
  if (!bot) throw new Error(`No ${type} runs`);
  return bot;
};
const pushPrice = ({ base: b, quote: q }: Pick<ExchangeOrder, 'base' | 'quote'>, p: number) =>
  // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` its change.
  act(() => getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]));

test('offers to start a waiting grid sooner once the price exceeds its opening limit', async () => {
  const { originOrderData } = await firstBotOf('grid_v5');
  // The trigger price was reached, but the grid waits until it can buy at 100 or less.
  const waitingFields = {
    status: 'openPosition',
    trend: 'long',
    open_position_buy_limit: '100',
    condition_triggered: true,
  };
  const hm_order_data = Object.assign({}, originOrderData.hm_order_data, waitingFields);
  const grid = convertToExchangeOrder({ ...originOrderData, hm_order_data });
  if (!grid) throw new Error('It can not be read');
  botOrders.put([grid]);
  pushPrice(grid, 99);
  render(<BotCard id={grid.id} />);
  expect(screen.getByText('Add money')).toBeTruthy();
  pushPrice(grid, 101);
  expect(await screen.findByText('Start sooner')).toBeTruthy();
  expect(screen.queryByText('Add money')).toBeNull();
});

test('rejects an upper pause price that the live price has passed', async () => {
  const grid = await firstBotOf('future_grid_v4');
  pushPrice(grid, 100);
  render(<SheetHost />);
  act(() => showFuturesPause(grid));
  const liquidationText = 'Liquidation price while paused';
  await screen.findByText(liquidationText);
  await userEvent.click(screen.getByText('At a price'));
  // Its position at that price isn't known yet.
  expect(screen.queryByText(liquidationText)).toBeNull();
  // The first field is the upper price.
  await userEvent.type(screen.getAllByRole('textbox')[0] as HTMLElement, '110');
  const errorText = /must be above/;
  expect(screen.queryByText(errorText)).toBeNull();
  pushPrice(grid, 111);
  expect(screen.getByText(errorText)).toBeTruthy();
});

test('shows the live price among the orders of a round', async () => {
  const martingale = await firstBotOf('martingale');
  const pair = { base: 'BTC', quote: 'USDT' };
  pushPrice(pair, 12_345);
  render(<RoundOrders bot={martingale} isVisible />);
  expect(await screen.findByText('12,345.00')).toBeTruthy();
  pushPrice(pair, 12_346);
  // Immediately, not with the next response for its orders.
  expect(screen.getByText('12,346.00')).toBeTruthy();
});
