import { expect, test } from 'vitest';
import { signalText } from './signalText';

// Without its texts, each is known by its id.
test.each([
  ['long', true, 'grid_transaction_buy'],
  ['stop_longing', true, 'grid_transaction_sell'],
  ['stop_shorting', true, 'ETH · copy_trade_strategy_signal_stop_short'],
  ['long', false, 'ETH · copy_trade_strategy_signal_long'],
  ['stop_longing', false, 'ETH · copy_trade_strategy_signal_stop_long'],
  ['of a later version', true, 'ETH'],
])('the signal %s (spot: %s) reads %s', (kind, isSpot, text) => {
  expect(signalText({ kind, base: 'ETH' }, isSpot)).toBe(text);
});
