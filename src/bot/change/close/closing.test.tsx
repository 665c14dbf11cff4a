import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { gridOf } from '@/bot/futuresGrid/gridsForTests';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { botForTests } from './botForTests';
import { closingProceeds } from './closingProceeds';
import { closeProblem, closingOf } from './closings';

// No server runs at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

const sold = { convert_into_earn_coin: true };
// Name, bot, fields of the request, and the closing mode.
test.each([
  [
    'both grids of a hedge',
    botForTests('future_hedge_grid', { long: {}, short: {} }),
    { long: sold, short: sold },
  ],
  ['the only grid of a hedge', botForTests('future_hedge_grid', { short: {} }), { short: sold }],
  // Without this field, an arbitrage would only stop changing its position.
  ['an arbitrage', botForTests('fsa', {}), sold],
  ['a coin-margined arbitrage', botForTests('cm_fsa', {}), sold],
  [
    'a futures grid with a slippage limit, whose triggered stop waits for its limit price',
    botForTests('future_grid_v4', { close_slippage: 0.01, tpsl_close_pending: true }),
    { close_sell_model: 'TO_QUOTE', close_slippage: '0.01', immediate: true },
  ],
  [
    'a rebalance whose coins are sold',
    botForTests('smart_rebalance', {
      portfolio: [
        { base: 'BTC', close_slippage: '0.01' },
        { base: 'SOL', is_deleted: true },
        { base: 'ETH' },
      ],
    }),
    { convert_into_earn_coin: true, portfolio: [{ base: 'BTC', close_slippage: '0.01' }, { base: 'ETH' }] },
    BotOrderCloseModel.TO_QUOTE,
  ],
  [
    'a rebalance whose coins are kept',
    botForTests('smart_rebalance', { portfolio: [{ base: 'BTC' }] }),
    { convert_into_earn_coin: false },
    BotOrderCloseModel.NOT_SELL,
  ],
])(
  'the closing request contains the right fields for: %s',
  (_, order, fields, model?: BotOrderCloseModel) => {
    expect(closingOf(order.orderType).fields(order, model)).toEqual(fields);
  },
);

test.each([
  // 0: tradable, 1: under maintenance, 2: bots can't be closed, either.
  // Expected: undefined without a problem, false for a warning that the user can ignore, true for a final rejection.
  [0, undefined],
  [1, false],
  [2, true],
])('for a pair in state %d, the problem with closing has the `isFinal` %s', async (state, isFinal) => {
  vi.spyOn(Network, 'get').mockReturnValue(of({ symbol: 'ETH/USDT', state }));
  expect((await firstValueFrom(closeProblem(botForTests('gridV4', {}))))?.isFinal).toBe(isFinal);
});

test.each([
  // The displayed pair of a coin-margined grid differs from that of its record.
  ['future_grid_v4', 'BTC/USDT'],
  // The bots of a copied trader can trade other pairs.
  ['copy_bot', undefined],
  // Lending bots trade no pair.
  ['bitfinex_certificate', undefined],
])(
  "if a pair's bots can't be closed, the problem with closing a %s names the pair %s",
  async (type, name) => {
    vi.spyOn(Network, 'get').mockReturnValue(of({ symbol: 'USDT.PERP/BTC', state: 2 }));
    const record = { ...botForTests(type, {}, 'BTC').originOrderData, base: 'USDT.PERP' };
    const problem = await firstValueFrom(closeProblem(convertToExchangeOrder(record) as ExchangeOrder));
    expect(problem?.text.split(' ')[0]).toBe(name);
  },
);

test.each([
  ['open', 'running', undefined],
  ['open', 'prepare', "This bot can't be closed now. Please try again later."],
  ['canceling', 'running', 'The bot is being closed'],
  ['open', 'unlockCurrency', 'The bot is being closed'],
  ['closed', 'canceled', 'This bot is closed already.'],
])('the problem with closing an arbitrage that is %s and %s is: %s', async (status, step, text) => {
  vi.spyOn(Network, 'get').mockReturnValue(of({}));
  const record = { ...botForTests('cm_fsa', { status: step }).originOrderData, status };
  const arbitrage = convertToExchangeOrder(record) as ExchangeOrder;
  expect((await firstValueFrom(closeProblem(arbitrage)))?.text).toBe(text);
});

test('closing a short position pays out its profit, less the fee', () => {
  const grid = gridOf({ margin_balance: 100, position: -2, position_open_price: 50 });
  const result = closingProceeds(grid, { currentPrice: 40, feeRate: '0.001' });
  // The margin of 100, a profit of 20, and the fee of 0.08.
  expect(result.toFixed()).toBe('119.92');
});
