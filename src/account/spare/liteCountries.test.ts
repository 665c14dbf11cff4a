/*
 * Checks the two country lists for repeated, missing or malformed codes.
 */
import { expect, test } from 'vitest';
import { VelkorLiteSupportAreaCodeList1, VelkorLiteSupportAreaCodeList2 } from './liteCountries';

test('each country of the lite edition is listed once', () => {
  const all = [...VelkorLiteSupportAreaCodeList1, ...VelkorLiteSupportAreaCodeList2];
  expect(new Set(all).size).toBe(5 + 114);
  // Rejects codes fused by a missing space between the joined strings, such as "CPVCHL".
  expect(all.filter((code) => !/^[A-Z]{3}$/.test(code))).toEqual([]);
});
