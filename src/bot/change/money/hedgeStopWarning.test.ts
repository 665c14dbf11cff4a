import { beforeEach, expect, test } from 'vitest';
import { hedgeOf, runningSide } from '@/bot/futuresGrid/hedge/hedgeForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { stopLossWarning } from './hedgeStopWarning';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

// The long side has its stop-loss at 90, the short one at 210. A liquidation price of 0 means that this side can't be liquidated. The
// texts aren't loaded, so their ids are shown.
test.each([
  ['no warning', { long: '80', short: '0' }, { showLongStopLoss: false, showShortStopLoss: false, txt: '' }],
  [
    'a warning for the long side',
    { long: '90', short: '0' },
    { showLongStopLoss: true, showShortStopLoss: false, txt: 'hedge_grid_profit_transfer_long_sl_warn' },
  ],
  [
    'a warning for both sides',
    { long: '95', short: '205' },
    { showLongStopLoss: true, showShortStopLoss: true, txt: 'hedge_grid_profit_transfer_sl_warn' },
  ],
])('shows %s if a transfer moves the liquidation to %o', (_what, liquidation, warning) => {
  const hedge = hedgeOf(
    { ...runningSide, loss_stop: 90, loss_stop_type: 'price' },
    { ...runningSide, loss_stop: 210, loss_stop_type: 'price' },
  );
  const info = {
    check_result: true,
    long_estimate_liquidation_price_after: liquidation.long,
    short_estimate_liquidation_price_after: liquidation.short,
  };
  expect(stopLossWarning(hedge, info)).toEqual(warning);
});
