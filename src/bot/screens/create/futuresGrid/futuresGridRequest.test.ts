/*
 * Checks how settings with displayed prices become the fields of a create request. The tests
 * override parts of a shared long grid from 40,000 to 80,000 and pass it through the real request
 * builder, at a traded price of 50,000 unless they give another.
 */
import { describe, expect, test } from 'vitest';
import { coinMarginedPair, hedged, requestWith, stopAt } from './settingsForTests';

describe('request for a futures grid', () => {
  test('contains only the fields that were set', () => {
    const settings = { trigger: '45000', extraMargin: '20', slippage: '0.005', stopLoss: stopAt('30000') };
    expect(requestWith(settings)).toMatchObject({
      slippage: '0.005',
      bottom: '40000',
      top: '80000',
      trend: 'long',
      quote_investment: '100',
      extra_margin_amount: '20',
      condition: '45000',
      // The price must fall to the trigger price.
      condition_direction: '-1',
      loss_stop: '30000',
      loss_stop_type: 'price',
    });
    // Without a take-profit, no `profit_stop` is built; the empty slippage is dropped when the
    // request omits empty fields.
    for (const name of ['profit_stop', 'slippage'])
      expect(requestWith({ slippage: '' })).not.toHaveProperty(name);
  });

  test('inverts range, direction and prices of a coin-margined grid', () => {
    // The last argument is the traded price, 1 / 50,000. The trigger becomes 1 / 62,500 =
    // 0.000016, which is below it, so the direction is -1 although the displayed price must rise.
    const fields = requestWith(
      { trigger: '62500', takeProfit: stopAt('100000'), stopLoss: stopAt('20000') },
      coinMarginedPair,
      '0.00002',
    );
    // Prices are 1 / displayed price, which swaps the limits: 1 / 80,000 = 0.0000125.
    expect(fields).toMatchObject({
      bottom: '0.0000125',
      top: '0.000025',
      trend: 'short',
      condition: '0.000016',
      condition_direction: '-1',
      profit_stop: '0.00001',
      loss_stop: '0.00005',
    });
  });

  test('sends a leverage of 1 and no margin for a hedged grid', () => {
    // The leverage of 1 comes from `hedged`, as the builder passes on any leverage. The margin of
    // 5 is typed to show that the tab overrules it.
    const fields = requestWith({ ...hedged, extraMargin: '5' }, coinMarginedPair, '0.00002');
    // Hedged grids are displayed as short, which coin-margined pairs invert.
    expect(fields).toMatchObject({ trend: 'long', leverage: '1', extra_margin: false });
    // The flag `false` is sent, but the emptied amount is omitted.
    expect(fields).not.toHaveProperty('extra_margin_amount');
    expect(JSON.parse(String(fields.ui_extra_data))).toEqual({ mode: 'coin_margin', custom_type: 'hedging' });
  });
});

test('sends the bonus that pays for the grid', () => {
  const bonusFields = { bonus_id: '7', investment_from: 'FUTURE_GRID_BONUS' };
  expect(requestWith({ bonusId: '7' })).toMatchObject(bonusFields);
  // `investment_from` is derived from the bonus id, so both appear or neither does.
  expect(requestWith({})).not.toHaveProperty('investment_from');
});
