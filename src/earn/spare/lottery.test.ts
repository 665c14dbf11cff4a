import { expect, test } from 'vitest';
import { LotteryType, orderProducts } from './lottery';

const { CALL, PUT, ALL } = LotteryType;
const products = (
  [
    [PUT, 2, '120'],
    [CALL, 2, '100'],
    [PUT, 2, '90'],
    [CALL, 1, '90'],
    [CALL, 2, '120'],
  ] as const
).map(([lottery_type, expire_time, strike]) => ({ lottery_type, expire_time, strike }));

test.each([
  [CALL, ['90', '120', '100']],
  // Compared as numbers: as strings, 120 would come first.
  [PUT, ['90', '120']],
  // "ALL" is a type of its own, and doesn't include the others.
  [ALL, []],
])(
  'sorts products of type %s by expiry, then by strike: calls descending, puts ascending',
  (type, strikes) => {
    expect(orderProducts(products, type).map(({ strike }) => strike)).toEqual(strikes);
  },
);
