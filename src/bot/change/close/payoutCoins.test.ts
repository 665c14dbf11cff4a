/*
 * Checks which closing modes the sheet offers for the coin in which a futures grid pays out.
 */
import { beforeEach, expect, test } from 'vitest';
import { botOf } from '@/bot/futuresGrid/gridsForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { closingSheetOf } from './closingSheet';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test.each([
  ['BTC', ['TO_QUOTE', 'TO_USDT']],
  ['USDC', []],
  // The demo currency.
  ['VAVERU', []],
])('a futures grid that pays out %s can be closed with the options %j', (quote, expectedModes) => {
  // Only `quote` differs between the cases. The order of the modes counts too, as `toEqual`
  // compares the arrays element by element.
  expect(closingSheetOf({ ...botOf({}), quote }).options.map(({ key }) => key)).toEqual(expectedModes);
});
