import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { getCreateOrderRequest, type OutsideFuturesForm } from './outsideFutures';
import {
  bitgetLiquidationPrice,
  bybitLiquidationPrice,
  bybitMaintenanceRate,
  getLiquidationPriceMatchMaintenances,
  getMaxPosition,
  type LeverageGroup,
} from './outsideMargin';

/** `value`: position value from which the tier applies. `calc_n`: deduction for the lower rates of the tiers below. */
const tiers = [
  { value: 50, ratio: 0.01, calc_n: 0.25 },
  { value: 0, ratio: 0.005, calc_n: 0 },
];
const group: LeverageGroup = {
  symbols: ['BTC_USDT'],
  max_leverage: 125,
  max_position_levels: [125, 100, 50, 20].map((leverage, i) => ({ leverage, value: i + 1 })),
  maintenance_margin_levels: tiers,
};

// A level applies up to its leverage: 30 belongs to the level of 50.
test.each([
  [150, undefined],
  [125, 1],
  [30, 3],
  [20, 4],
])('the maximum position for a leverage of %s is %s', (leverage, maxPosition) => {
  expect(getMaxPosition(group, leverage)).toBe(maxPosition);
});

test('calculates the price at which the margin of a position is used up', () => {
  const position = { price: 100, quantity: 0.1, leverage: 10 };
  const small = (trend: string) =>
    Number(getLiquidationPriceMatchMaintenances({ ...position, trend }, tiers));
  // The maintenance margin is 0.5%.
  expect(small('long')).toBeCloseTo(90 / 0.995, 9);
  expect(small('short')).toBeCloseTo(110 / 1.005, 9);
  // The value of 1 coin is in the higher tier: (100 − 10 − 0.25) / 0.99. The sign of the quantity is ignored.
  const large = getLiquidationPriceMatchMaintenances({ ...position, quantity: -1, trend: 'long' }, tiers);
  expect(Number(large)).toBeCloseTo(89.75 / 0.99, 9);
  expect(getLiquidationPriceMatchMaintenances({ ...position, trend: 'long' }, [])).toBe('');
  const heldPosition = { margin: 10, price: 100, quantity: 1 };
  // This exchange adds its fee of 0.06% to the maintenance margin of 0.5%.
  expect(bitgetLiquidationPrice({ ...heldPosition, trend: 'long' }).toNumber()).toBeCloseTo(90 / 0.9944, 9);
  // Any other trend than "long" is treated as short.
  expect(bitgetLiquidationPrice({ ...heldPosition, trend: 'no_trend' }).toNumber()).toBeCloseTo(
    110 / 1.0056,
    9,
  );
  expect(bybitLiquidationPrice({ ...heldPosition, trend: 'long' }).toNumber()).toBeCloseTo(90 / 0.995, 9);
  // The value of 1 coin at these prices. The rate rises by 0.5% with each million that begins.
  expect([1_000_000, 1_000_001, 2_500_000].map((value) => Number(bybitMaintenanceRate(1, value)))).toEqual([
    0.005, 0.01, 0.015,
  ]);
});

const form: OutsideFuturesForm = {
  ...gridForTests,
  botType: 'gridFuture',
  top: '110',
  bottom: '90',
  earnInvest: '100',
  currentPrice: '100',
  leverageRate: 10,
  liquidationPrice: 80,
};

// `undefined`: the form is valid, and its request has the investment of 100.
test.each<[Partial<OutsideFuturesForm>, string | undefined]>([
  // With a leverage of 10, a position opened at 100 is liquidated at 90. The range may reach equally far up, to 110.
  [{}, undefined],
  [{ bottom: '89.99' }, 'grid_future_low_bottom'],
  [{ top: '110.01' }, 'grid_future_high_top'],
  // Orders must be above 95% of the price.
  [{ multiplierDown: 0.95 }, 'grid_future_low_bottom'],
  // The leveraged investment is 1000: 100 with a leverage of 10.
  [{ exchangeLeverageMaxRate: 10, exchangeLeverageMaxPosition: 1000, profitPerGrid: [0] }, undefined],
  [{ exchangeLeverageMaxRate: 9 }, 'gird_future_leverage_rate_greater_than_max'],
  [{ exchangeLeverageMaxPosition: 999 }, 'EXCEED_MAX_POSITION'],
  [{ profitPerGrid: [-0.001] }, 'grid_profit_per_grid_low'],
  [{ liquidationPrice: 90 }, 'liquidation_price_need_less_than_bottom'],
  [{ trend: 'no_trend', liquidationPrice: 110 }, 'liquidation_price_need_greater_than_top'],
])('a form with %j results in %s', (change, problem) => {
  const result = () => {
    try {
      return getCreateOrderRequest({ ...form, ...change }).quote_total_investment;
    } catch (error) {
      return (error as { message: string }).message;
    }
  };
  expect(result()).toBe(problem ?? '100');
});
