/*
 * Checks the estimated result of a futures grid at a distant price against the profit that the
 * simulated exchange shows once the price has got there. The price moves against the position,
 * down for the long grid and up for the short one.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { createOrder } from '@/bot/create/createOrder';
import { queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { futuresResultAt } from './futuresResult';

const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
const type = 'future_grid_v4';

test.each([
  ['long', 0.98],
  ['short', 1.02],
])(
  'the estimated loss of a %s grid includes the orders on the way to its stop-loss',
  async (trend, factor) => {
    const grid = { type, base: 'BTC.PERP', quote: 'USDT', bottom: '30000', top: '200000', row: 100 };
    const money = { trend, leverage: '3', quote_investment: '3000' };
    const request = { ...grid, ...money, grid_type: 'geometric' };
    const { orderId = '' } = await firstValueFrom(createOrder({ gridProParam: request }));
    // Without a price, the profit is calculated at the grid's initial price.
    const readAt = async (price?: number) => {
      const { gridOrder } = await firstValueFrom(queryGridOrderBasicByIdWithRestApi(orderId, type));
      const start = gridOrder.exchangeGridV4FuturesOrder?.initPrice ?? Number.NaN;
      return calcGridOrderProfit(gridOrder, price ?? start, new Map());
    };
    const bot = await readAt();
    const steps = 6;
    // Six steps multiply: 0.98 leads to about 88.6% of the initial price, 1.02 to about 112.6%.
    const price = (bot.exchangeGridV4FuturesOrder?.initPrice ?? Number.NaN) * factor ** steps;
    const symbol = pairForTests('BTC.PERP/USDT');
    // Must be calculated before the price moves, from the untouched bot.
    const estimate = Number(futuresResultAt({ bot, symbol, price: String(price), feeRate: '0' }));
    for (let i = 0; i < steps; i += 1) {
      await simulate('price', { coin: 'BTC', factor });
      await simulate('clock', { shift: 2000 });
    }
    const actual = (await readAt(price)).exchangeGridV4FuturesOrder?.totalProfit ?? Number.NaN;
    // Rules out `NaN` and tiny amounts, for which the ratio below would mean little.
    expect(estimate).toBeLessThan(-100);
    // Two digits allow a deviation of less than 0.005, half a percent.
    expect(actual / estimate).toBeCloseTo(1, 2);
  },
);
