import { render, screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/bot/change/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/trade_api/bots/botLists';
import { convertToExchangeOrder } from '@/trade_api/orders/convertToExchangeOrder';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { ParametersTab } from './parameters/ParametersTab';
import { BitfinexLendingLineChart } from './report/BitfinexLendingLineChart';
import { HedgeSides } from './report/HedgeSides';

exchangeForTests();

const first = async (type: string) => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  const [bot] = orders;
  if (!bot) throw new Error(`No ${type} runs`);
  return bot;
};
/** The same bot, as its servers would tell it with other data. */
const withData = ({ originOrderData }: ExchangeOrder, data: object) =>
  convertToExchangeOrder({
    ...originOrderData,
    hm_order_data: Object.assign({}, originOrderData.hm_order_data, data),
  }) as ExchangeOrder;

test.each([
  [{ status: 'canceled', reason_by: 'loss_stop' }, /has ended\. .* at the loss that you had set/],
  [{ status: 'canceled', reason_by: 'NEW_REASON' }, /has ended\. /],
  [{ status: 'openPosition' }, /: Making its first trades/],
  [{ status: 'running', order_status: 'pre-cancel' }, /: Closing/],
])('the only side of a hedge is shown first, and what %j means', async (state, story) => {
  const hedge = await first('future_hedge_grid');
  const short = { top: '80000', bottom: '60000', row: 10, condition_triggered: true, ...state };
  render(<HedgeSides bot={withData(hedge, { long: undefined, short })} />);
  expect(screen.getByText(story)).toBeTruthy();
});

test('the signal for which a round waits has the name that people know', async () => {
  const martingale = await first('martingale');
  const coins = [{ base: 'BTC', signal_type: 'rsi_15m', signal_param: {}, safety_orders: 3 }];
  render(<ParametersTab bot={withData(martingale, { coins })} isVisible />);
  expect(await screen.findByText('Oversold (RSI)')).toBeTruthy();
  expect(screen.queryByText('rsi_15m')).toBeNull();
});

test('a loan tells at which rate it was paid last, and draws how that has changed', async () => {
  render(<BitfinexLendingLineChart bot={await first('bitfinex_certificate')} isVisible />);
  expect(await screen.findByRole('img', { name: 'Interest rate so far' })).toBeTruthy();
  expect(screen.getByText(/^[4-6]\.\d+%$/)).toBeTruthy();
});
