import { expect, test } from 'vitest';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { day } from '@/network/clock/spans';
import { createClock } from '../../../../sandbox/core/clock';
import { createExchange } from '../../../../sandbox/exchange/exchange';
import { houseAccount } from '../../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../../sandbox/exchange/money';
import { createMarket } from '../../../../sandbox/market/market';
import { expectedLoss } from './expectedLoss';

test.each([
  [0.85, 30],
  [0.9, 12],
  [1, 30],
])('at %f times the price, with %i levels, the server sells the predicted amount', (lastPriceFactor, row) => {
  const clock = createClock(Date.UTC(2026, 5, 1));
  // Stops the clock, so that only the test advances it.
  clock.set(clock.now(), true);
  const market = createMarket(1);
  // Without the history of the demo account, which takes long to create.
  const { holdings, ledger, priceOf, catchUp } = createExchange({ clock, market }, false);
  // Gives the user 1 BTC to invest.
  ledger.move(houseAccount, '1/spot', 'BTC', money(1), 'deposit');
  const pair = market.find('ETH/BTC');
  if (!pair) throw new Error('No such pair');
  const price = () => Number(formatMoney(priceOf(pair)));
  /** A range around the current price, of which its limits are multiples. */
  const rangeAroundPrice = ({ bottom, top }: { bottom: number; top: number }) => ({
    top: (price() * top).toFixed(pair.decimals),
    bottom: (price() * bottom).toFixed(pair.decimals),
  });

  const grid = holdings.create('1', 'grid_v5', {
    base: 'ETH',
    quote: 'BTC',
    ...rangeAroundPrice({ bottom: 0.9, top: 1.2 }),
    row: 12,
    grid_type: 'geometric',
    earn_coin: 'BTC',
    quote_total_investment: '0.2',
  });
  // The price moves up and down first, so that the grid has some profit, which is kept apart from the orders.
  for (const priceFactor of [0.95, 1.08, 0.95, 1.08, lastPriceFactor]) {
    market.stepCoin('ETH', priceFactor, clock.now());
    clock.shift(day);
    catchUp();
  }
  const bot = convertToExchangeOrder(JSON.parse(JSON.stringify(holdings.toWire(grid))));
  const currentGrid = bot && runningGridOf(bot);
  if (!currentGrid) throw new Error('This is no grid');
  expect(currentGrid.gridProfitOriginal).toBeGreaterThan(0);

  // What the app predicts for a new range.
  const symbol = pairForTests('ETH/BTC', { precision: pair.decimals, amount: pair.amountDecimals });
  const range = { ...rangeAroundPrice({ bottom: 0.6, top: 1.2 }), row: String(row) };
  const expected = expectedLoss(rangeFormOf(bot, currentGrid, symbol, range, price(), 0.0005), {
    ...currentGrid,
    // Above the price, as there is only a result if a loss is expected.
    cost: 1,
  });

  // What the server does.
  const earlierTrades = grid.history.trades.length;
  holdings.act('1', grid.id, 'adjust_params', { ...range, quote_invest: '0' });
  const [sale] = grid.history.trades.slice(earlierTrades);
  expect(sale).toMatchObject({ side: 'sell', amount: money(expected?.sold ?? 0) });
});
