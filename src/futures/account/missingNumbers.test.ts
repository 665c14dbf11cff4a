/*
 * Checks that a position's profit becomes NaN, not a plausible wrong number, when an input it
 * needs is absent. Each case pairs a complete raw record with a function that runs it through the
 * parser and the profit calculation, and one shared test then removes the fields in turn.
 */
import { expect, test } from 'vitest';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { getTotalProfit } from '@/futures/oneClick/profits';
import { calculatePositionAt } from './calculatePositionAt';
import { toCustomAsset } from './parseAccount';

const manualPosition = { qty: '2', avg_price: '100' };
const oneClickPosition = {
  quote_invest: '200',
  quote_amount: '199',
  transfer_in: '10',
  transfer_out: '5',
  qty_long: '3',
  qty_short: '-1',
  active_position_avg_price: '100',
};
const pair = { symbol: 'BTC.PERP/USDT', base: 'BTC.PERP', quote: 'USDT' };

/** A complete record, a function that returns its profit, and the fields that may be missing. */
const cases: [
  string,
  Record<string, string>,
  (row: object, price?: number) => number,
  optional?: string[],
][] = [
  [
    'opened manually',
    manualPosition,
    (row, price = 110) => {
      const [position] = toCustomAsset({ positions: [{ ...pair, ...row }] }).positions;
      // The fallback of 0 isn't NaN, so a record that the parser drops fails the NaN checks below
      // instead of passing them.
      return position ? Number(calculatePositionAt(position, price).unrealizedPnl) : 0;
    },
  ],
  [
    'opened with one click',
    oneClickPosition,
    (row, price = 110) =>
      getTotalProfit(transferOrderAPIToUI({ ...pair, status: 'open', hm_order_data: row }), price).toNumber(),
    ['transfer_in', 'transfer_out', 'qty_long', 'qty_short'],
  ],
];

test.each(cases)(
  'position %s: the profit is NaN without a price or a required value, but not without optional ones',
  (_, row, profitOf, optional = []) => {
    expect(profitOf(row)).not.toBeNaN();
    // A price of 0 stands for a missing one.
    expect(profitOf(row, 0)).toBeNaN();
    const missing = Object.keys(row).map((name) => [name, profitOf({ ...row, [name]: undefined })]);
    // A missing optional value counts as 0.
    const optionalMissing = optional.map((name) => [name, profitOf({ ...row, [name]: '0' })]);
    // `toEqual` compares order too, so `optional` must list its names in the order of the record's
    // keys. Without optional names, every removal has to give NaN.
    expect(missing.filter(([, gain]) => !Number.isNaN(gain))).toEqual(optionalMissing);
  },
);
