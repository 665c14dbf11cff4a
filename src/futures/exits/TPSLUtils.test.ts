/*
 * Checks the conversions between a trigger price, a return in percent and an estimated profit, for
 * positions opened at 100 with a leverage of 10. The tables convert one way and then back, so a
 * change of fee or rounding in one direction has to be matched in the other.
 */
import { expect, test } from 'vitest';
import { type ExitMode, type PositionInput, TPSLUtils } from './TPSLUtils';

const { getPercent, getTriggerPrice, getPercent2, getTriggerPrice2, getEstPnl } = TPSLUtils;

const position = (position_side: 'LONG' | 'SHORT', more: Partial<PositionInput> = {}): PositionInput => ({
  position_side,
  leverage: '10',
  avgPrice: '100',
  positionQuantity: position_side === 'LONG' ? '2' : '-2',
  ...more,
});
const takerFee = '0.0005';

test.each<[ExitMode, 'LONG' | 'SHORT', string | undefined, price: string]>([
  ['tp', 'LONG', undefined, '101'],
  ['sl', 'LONG', undefined, '99'],
  ['tp', 'SHORT', undefined, '99'],
  ['sl', 'SHORT', undefined, '101'],
  // Both fees come on top of what is wanted, and so before what is feared.
  ['tp', 'LONG', takerFee, '101.1'],
  ['sl', 'LONG', takerFee, '99.1'],
  ['tp', 'SHORT', takerFee, '98.9'],
  ['sl', 'SHORT', takerFee, '100.9'],
])('%s of a %s at 10 %% of the margin, fee %s: %s, and back', (mode, side, fee, price) => {
  const held = position(side, { takerFee: fee });
  expect(getTriggerPrice(held, 10, mode)).toBe(price);
  expect(getPercent(held, price, mode)).toBe(10);
});

test('a gain is never told too large, and a loss never too small', () => {
  const told = (side: 'LONG' | 'SHORT', mode: ExitMode, price: string) =>
    getPercent(position(side), price, mode);
  // At a leverage of 10, a move of 0.0077 % is 0.077 % of the margin: cut to 0.07 for a gain,
  // raised to 0.08 for a loss.
  expect(told('LONG', 'tp', '100.0077')).toBe(0.07);
  expect(told('LONG', 'sl', '99.9923')).toBe(0.08);
  expect(told('SHORT', 'tp', '99.9923')).toBe(0.07);
  expect(told('SHORT', 'sl', '100.0077')).toBe(0.08);
  expect(told('LONG', 'tp', '0')).toBe(0);
});

test('the move of the price itself knows neither leverage nor fee', () => {
  const held = position('SHORT', { takerFee });
  expect(getTriggerPrice2(held, 10, 'tp')).toBe('90');
  expect(getPercent2(held, 90, 'tp')).toBe(10);
});

// Both fees are counted on the opening value: 2 × 100 × 0.0005, taken twice, is 0.20 and leaves
// 19.80. A second fee on the closing value would leave 19.81.
test.each<[Partial<PositionInput>, pnl: string]>([
  [{}, '20.00'],
  [{ takerFee }, '19.80'],
  [{ closeQty: '1' }, '10.00'],
  [{ positionQuantity: '0' }, '0.00'],
  [{ currencyPrecision: 4, takerFee: '0.000123' }, '19.9508'],
])('a short from 100 to 90 with %o brings %s', (more, pnl) => {
  const held = position('SHORT', more);
  expect(getEstPnl({ position: held, triggerPrice: 90 })).toBe(pnl);
  const back = TPSLUtils.getTPSLTriggerPriceWithPnl(held, pnl);
  // With a quantity of 0, every price brings 0.00, so none can be derived from the profit.
  expect(back).toBe(more.positionQuantity === '0' ? '' : '90');
});
