/*
 * Checks the money arithmetic of a futures grid position with small numbers that can be followed
 * by hand: liquidation prices, the split of an amount, accepted ranges and the result of closing.
 * Expected amounts are mostly compared as decimal strings, so a changed rounding direction fails a
 * test. The liquidation walk gets its formula as a callback, which lets the first group replace it
 * with a simple one and count how often it is asked.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { closeResult } from './close';
import { getInvestAndExtraMarginBaseU, processInputInvestRange } from './investRange';
import { liquidationChange } from './leverage';
import { calculateGridLiquidationPrice } from './liquidationWalk';
import { calcPercentBasedOnNum } from './reduce';
import { gridOf } from '../gridsForTests';
import { isLiquidatedBeforeStop } from './shownLiquidation';

beforeEach(() => lendForTests('http://127.0.0.1:9'));

describe('where a grid of 100, 110, … 200 is liquidated', () => {
  /** Without any fee or rest: where the money is gone. */
  const walk = (more: object) => {
    const held: string[] = [];
    const price = calculateGridLiquidationPrice({
      top: '200',
      bottom: '100',
      row: '11',
      gridType: 'arithmetic',
      currentPrice: '150',
      perVolume: '1',
      trend: 'short',
      feeRate: '0',
      assets: 200,
      avgPrice: '150',
      ...more,
      // Money divided by amount is the price move that uses it up. A long position loses
      // downwards, so the move is subtracted; otherwise it is added.
      calculateLiquidation: (amount, avgPrice, trend, assets) => {
        held.push(`${amount} at ${avgPrice}`);
        const reach = new SafeDecimal(assets).div(amount);
        return trend === 'long' ? new SafeDecimal(avgPrice).minus(reach) : reach.plus(avgPrice);
      },
    });
    return [price, held.length] as const;
  };
  // The last column counts the lines tried. The long grid holds 5 at 150 and buys at 140, 130 and
  // 120: 1140 ÷ 8 − 200 ÷ 8 = 117.5, reached before 110. With 2000, no next line is ever too far,
  // so the walk ends at the last line with 10 held.
  test.each<[string, object, string, number]>([
    // Sells at 160, 170, 180, 190 and 200: 5 at 180 on average, and 200 ÷ 5 above that.
    ['without a direction, it begins with nothing', { trend: 'no_trend' }, '220', 5],
    // Holds 5 at 150 and sells at 160, 170 and 180: (750 + 510 + 200) ÷ 8, before it gets to 190.
    ['falling', {}, '182.5', 4],
    ['rising, it has bought what lies above', { trend: 'long' }, '117.5', 4],
    ['with more money', { assets: 2000 }, new SafeDecimal(2000).div(10).plus(165).toFixed(), 6],
    ['a grid that is none', { top: '100' }, '', 0],
    ['no price yet', { currentPrice: '0' }, '', 0],
  ])('%s', (_, more, price, steps) => expect(walk(more)).toEqual([price, steps]));
});

test('an amount is shared out between grid and margin without a rest, and never beyond itself', () => {
  const share = (estimateTradeInvest: number, estimateMarginInvest: number, amount: string) =>
    getInvestAndExtraMarginBaseU({ estimateTradeInvest, estimateMarginInvest }, amount);
  expect(share(3, 1, '100')).toEqual(['75', '25']);
  // 33.33… is rounded up for the grid, and the margin gets what is left, so both still add up to
  // 100.
  expect(share(1, 2, '100')).toEqual(['33.34', '66.66']);
  // Rounding up to cents would give 0.01, more than the amount itself, so the amount caps it.
  expect(share(1, 0, '0.001')).toEqual(['0.001', '0']);
  expect(share(0, 0, '100')).toBeUndefined();
});

test('without a price, no range in another coin is told', () => {
  const limits = { min_investment: '1.001', max_investment: '9.999' };
  const range = (info: Parameters<typeof processInputInvestRange>[2]) =>
    processInputInvestRange({ precisionCost: 2 }, limits, info);
  // The minimum rounds up and the maximum down, which keeps both ends within the limits.
  expect(range({ needTransfer: false })).toEqual(['1.01', '9.99']);
  expect(range({ needTransfer: true })).toBeUndefined();
});

test('liquidation moves by a part of itself, where there is one before and after', () => {
  const info = {
    check_result: true,
    estimate_liquidation_price_up: '0',
    estimate_liquidation_price_up_after: '0',
    estimate_liquidation_price_down: '100',
    estimate_liquidation_price_down_after: '90',
  };
  expect(liquidationChange('no_trend', info)).toEqual({ liqUpRatio: undefined, liqDownRatio: '-0.1' });
  expect(liquidationChange('short', info).liqDownRatio).toBeUndefined();
  // A price of 0 afterwards means no liquidation, not a fall by 100%.
  const gone = { ...info, estimate_liquidation_price_down_after: '0' };
  expect(liquidationChange('long', gone).liqDownRatio).toBeUndefined();
});

test('a closed position pays its fee, whichever way it went', () => {
  const grid = gridOf({ margin_balance: 100, position: -2, position_open_price: 50 });
  // 100 + (40 − 50) × −2 = 120, less a fee of 80 × 0.001 and the share of 1. The fee needs the
  // absolute value, or a short position would earn it.
  const result = closeResult(grid, { currentPrice: 40, feeRate: '0.001', shareProfitFee: 1 });
  expect(result.toFixed()).toBe('118.92');
  expect(calcPercentBasedOnNum(1.5, 300, { amount: 3 })).toBe(20);
  expect(calcPercentBasedOnNum('2.25', 45)).toBe(20);
});

// A liquidation price equal to the stop already counts as before it, while 0 means there is none.
// A stop given as a profit ratio isn't compared as a price.
test.each([
  ['long', { loss_stop: 90 }, { up: '0', down: '90' }, true],
  ['long', { loss_stop: 90 }, { up: '0', down: '0' }, false],
  ['short', { loss_stop: 210 }, { up: '209', down: '' }, true],
  ['no_trend', { loss_stop_high: 210 }, { up: '209', down: '95' }, true],
  ['long', { loss_stop: 0.9, loss_stop_type: 'profit_ratio' }, { up: '0', down: '90' }, false],
])('a %s grid with %o, liquidated at %o, before its stop: %s', (trend, stop, liquidation, isLost) =>
  expect(isLiquidatedBeforeStop(gridOf({ trend, ...stop }), liquidation)).toBe(isLost),
);
