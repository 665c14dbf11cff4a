import { expect, test } from 'vitest';
import { gridForTests } from './gridForTests';
import { convertToGridProRequestParams } from './request';

test('in a closed market, the last price becomes the trigger price of the request, but not of the form', () => {
  const form = { ...gridForTests, enableCloseMarketPreset: true };
  expect(convertToGridProRequestParams(form)).toMatchObject({ condition: '150', condition_direction: '-1' });
  expect(form.triggerPrice).toBeUndefined();
});

test('limits the price of the trade with which a grid starts', () => {
  // May deviate by 10% from the price of 150.
  const form = { ...gridForTests, openPriceLimit: '0.1', useAllCoins: false };
  expect(convertToGridProRequestParams(form).open_position_buy_limit).toBe('165');
  expect(convertToGridProRequestParams({ ...form, trend: 'short' }).open_position_sell_limit).toBe('135');
  // A grid that invests both coins starts without a trade. Undefined: that is possible.
  const unclear = { ...form, useAllCoins: undefined };
  expect(convertToGridProRequestParams(unclear).open_position_buy_limit).toBeUndefined();
});
