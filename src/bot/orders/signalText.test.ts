import { expect, test } from 'vitest';
import { signalText } from './signalText';

// Texts aren't loaded, so their ids are compared.
test.each([
  ['long', true, 'grid_transaction_buy'],
  ['stop_longing', true, 'grid_transaction_sell'],
  // All other signals have the same text on both markets.
  ['stop_shorting', true, 'ETH · copy_trade_strategy_signal_stop_short'],
  ['long', false, 'ETH · copy_trade_strategy_signal_long'],
  ['stop_longing', false, 'ETH · copy_trade_strategy_signal_stop_long'],
  // Unknown signals name only the coin.
  ['of a later version', true, 'ETH'],
])('describes the signal %s (spot: %s) as %s', (kind, isSpot, text) => {
  expect(signalText({ kind, base: 'ETH' }, isSpot)).toBe(text);
});
