/*
 * Checks the texts that `GFOrderField` makes from a bot's record, and how a coin-margined pause
 * price changes sides. Each test passes raw server fields to `contextOf` or `gridOf`, so the
 * conversion of the record is covered together with the formatting.
 */
import { beforeEach, expect, test } from 'vitest';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { GFOrderField } from './fieldTexts';
import { num, botOf, gridOf } from './gridsForTests';

// The texts aren't loaded, so their ids are shown.

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

const contextOf = (data: Data) => ({ exchangeOrder: botOf(data), $num: num });

// The upper stop comes first, on its own line.
test('shows the take-profit of a neutral grid as a number of trades, and its two stop-losses', () => {
  const neutralGrid = { trend: 'no_trend', profit_stop: 30, loss_stop: 90, loss_stop_high: 210 };
  expect(GFOrderField.getTPOrSLDisplayInfo(contextOf(neutralGrid))).toEqual({
    takeProfit: '30 trade_wallet_hot_card_txs',
    stopLoss: '210 (grid_futures_sl_stop_up)\n90 (grid_futures_sl_stop_down)',
  });
});

// With no trigger for reducing, the value is the price for adding funds alone, without a line
// break.
test('shows the trigger price for adding funds', () =>
  expect(
    GFOrderField.getTriggeredAddOrReduceDisplayInfo(
      contextOf({ trend: 'no_trend', invest_in_triggers: [{ condition: '95' }] }),
    ),
  ).toMatchObject({ waitingForOutTrigger: false, value: '95' }));

// Both calls use the same trigger and differ only in the status. With no trigger for adding funds
// either, the joined text is empty and becomes "--".
test('hides the trigger price for reducing the position during a pause, when that is impossible', () => {
  const reducing = { invest_out_triggers: [{ condition: '95' }] };
  const valueOf = (data: Data) => GFOrderField.getTriggeredAddOrReduceDisplayInfo(contextOf(data)).value;
  expect(valueOf(reducing)).toBe('95');
  expect(valueOf({ ...reducing, status: 'paused' })).toBe('--');
});

test('shows the trigger price for a pause with its direction', () =>
  expect(GFOrderField.getTriggeredPausedDisplayInfo(contextOf({ trigger_pause_price_down: 80 })).value).toBe(
    '80(trade_wallet_price_negative_share_link_title)',
  ));

test('shows no average price without a position', () =>
  expect(GFOrderField.getAvgPriceDisplay(contextOf({}))).toBe('--'));

// 1 ÷ 0.00001 = 100000. The side without a trigger becomes 0, which the text for pausing leaves
// out because it isn't positive.
test('shows the pause price of a coin-margined grid on the side where it was set', () => {
  // The trigger is below the traded price, so it is above the displayed one, which is 1 ÷ 0.00001.
  const ui_extra_data = JSON.stringify({ mode: 'coin_margin' });
  expect(gridOf({ ui_extra_data, trigger_pause_price_down: 0.00001 })).toMatchObject({
    trigger_pause_price_up_for_ui: '100000',
    trigger_pause_price_down_for_ui: 0,
  });
});
