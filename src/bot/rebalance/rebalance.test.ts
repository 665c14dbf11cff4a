import { expect, test } from 'vitest';
import { displayAddSign, getDiscountDisplay, isValidNumber } from './options';
import { getSlippageSettingsByCoins, getSymbolSlippages } from './slippage';

const symbols = ['BTC', 'ETH'].map((base) => ({ base, quote: 'USDT' }));
const recommendValue = [{ base: 'BTC', slippage: '0.003' }];

test.each([
  [[0.001, '0.003'], { type: 'AI', enable: true }, ['0.003', '0.001']],
  [[0.002, 0.002], { type: 'MANUAL', manualValue: 0.002, enable: true }, ['0.002', '0.002']],
  [[0, 0], { type: 'MANUAL', enable: false }, ['0', '0']],
  [[], { enable: false }, ['0', '0']],
])('coins with %j have one setting', (slippages, expected, each) => {
  const settings = getSlippageSettingsByCoins(slippages.map((slippage) => ({ slippage })));
  expect(settings).toMatchObject(expected);
  expect(getSymbolSlippages({ settings, recommendValue, symbols }).map(({ slippage }) => slippage)).toEqual(
    each,
  );
});

test('percentages as they are typed', () => {
  expect(['1.25', '-1.25', '3.', '0', '0.0'].map((text) => displayAddSign(text))).toEqual([
    '+1.2',
    '-1.2',
    '+3.',
    '0',
    '0.0',
  ]);
  expect(['+1.5', '.', '', '1.2.3', 'x'].map(isValidNumber)).toEqual([true, true, false, false, false]);
  expect([getDiscountDisplay(15, 'zh-TW'), getDiscountDisplay(15, 'en')]).toEqual(['8.5', '15']);
});
