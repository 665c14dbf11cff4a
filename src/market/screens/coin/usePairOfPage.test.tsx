/*
 * Checks which pair a page gets when the catalogue has no record for it, so that only the page's
 * parameters can supply one.
 */
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { usePairOfPage } from './usePairOfPage';

/**
 * Compared by identity below, so the hook must return this very object.
 */
const pair = pairForTests('NEW/USDT');
test.each([
  ['returns a record that is not in the catalogue', { symbol: pair }, pair],
  ['returns undefined for an unknown key', { pair: 'NEW/USDT' }, undefined],
  ['ignores a text instead of a record', JSON.parse('{"symbol":"NEW/USDT"}'), undefined],
])('%s', (_, params, expected) => {
  expect(renderHook(() => usePairOfPage(params)).result.current).toBe(expected);
});
