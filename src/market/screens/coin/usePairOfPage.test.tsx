import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { usePairOfPage } from './usePairOfPage';

const pair = pairForTests('NEW/USDT');
test.each([
  ['its record, though no list has it yet', { symbol: pair }, pair],
  ['a key that no list has', { pair: 'NEW/USDT' }, undefined],
  ['a mere text in the place of the record', JSON.parse('{"symbol":"NEW/USDT"}'), undefined],
])('a page that is opened with %s', (_, params, shown) => {
  expect(renderHook(() => usePairOfPage(params)).result.current).toBe(shown);
});
