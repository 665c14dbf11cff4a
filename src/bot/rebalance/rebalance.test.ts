import { expect, test } from 'vitest';
import {
  getSlippageDisplayValueBySettings,
  getSlippageSettingsByCoins,
  getSymbolSlippages,
} from './slippage';
import { checkNewStops, checkStopLoss, checkTakeProfit, feesExceedingStop } from './stopPercent';

const symbols = ['BTC', 'ETH'].map((base) => ({ base, quote: 'USDT' }));
const recommendValue = [{ base: 'BTC', slippage: '0.003' }];

// Slippages are fractions. Coins with different ones use the recommended values ("AI"). 0 means no limit. The last column has the
// resulting slippages of BTC and ETH.
test.each([
  // ETH has no recommended slippage, so it gets the default of 0.1%.
  [[0.001, '0.003'], { type: 'AI', enable: true }, ['0.003', '0.001']],
  [[0.002, 0.002], { type: 'MANUAL', manualValue: 0.002, enable: true }, ['0.002', '0.002']],
  [[0, 0], { type: 'MANUAL', enable: false }, ['0', '0']],
  [[], { enable: false }, ['0', '0']],
])('derives one setting from coins with a slippage of %j', (slippages, expected, each) => {
  const settings = getSlippageSettingsByCoins(slippages.map((slippage) => ({ slippage })))!;
  expect(settings).toMatchObject(expected);
  expect(getSymbolSlippages({ settings, recommendValue, symbols }).map(({ slippage }) => slippage)).toEqual(
    each,
  );
});

test.each([
  // The id of "{min}% to {max}%", as the texts aren't loaded.
  [[0.001, 0.003], recommendValue, 'trading_bot_sr_slippage_value_display'],
  // Without recommendations, the default is shown.
  [[0.001, 0.003], [], '0.1%'],
  [[0.002], recommendValue, '0.2%'],
  // The id of "Off".
  [[0], recommendValue, 'fm_staking_disabled'],
])('shows a slippage of %j with the recommendation %j as %s', (slippages, advice, display) => {
  const settings = getSlippageSettingsByCoins(slippages.map((slippage) => ({ slippage })))!;
  const shown = getSlippageDisplayValueBySettings({ settings, recommendValue: advice, symbols });
  expect(shown.display).toBe(display);
});

// In percent. A stop-loss counts as a loss, whatever its sign.
test.each([
  [{ takeProfit: '10', stopLoss: '5' }, undefined],
  [{ stopLoss: '100' }, 'sr_stop_loss_all'],
  // No stop-loss.
  [{ stopLoss: '0' }, undefined],
])('checks the stops of a new portfolio with %j: %s', (stops, problem) => {
  expect(checkNewStops(stops)).toBe(problem);
});

test.each([
  [checkTakeProfit, '10', 10, 'sr_take_profit_passed'],
  [checkTakeProfit, '1', -5, undefined],
  [checkStopLoss, '-5', -5, 'sr_stop_loss_passed'],
  [checkStopLoss, '-5', 20, undefined],
])('%o compares a stop at %s%% with a current return of %s%%: %s', (check, level, earned, problem) => {
  expect(check(level, earned)).toBe(problem);
});

// Buying and selling costs slightly more than 0.2% in total.
test.each([
  ['takeProfit', '0.2', 'bot_profit_below_fees'],
  ['takeProfit', '0.21', undefined],
  ['stopLoss', '-0.2', 'sr_stop_loss_within_fees'],
  ['stopLoss', '5', undefined],
] as const)('with fees of 0.1%% per trade, checks a %s of %s: %s', (side, percent, problem) => {
  expect(feesExceedingStop(side, percent, '0.001')).toBe(problem);
});

test('multiplies the fees by the leverage of a futures bot', () => {
  expect(feesExceedingStop('takeProfit', '2', '0.001', 10)).toBe('bot_profit_below_fees');
  expect(feesExceedingStop('takeProfit', '2.1', '0.001', 10)).toBeUndefined();
});
