import { oneClickTrials } from './futuresOneClickForTests';
import { orderTrials } from './futuresOrdersForTests';
import { positionTrials } from './futuresPositionsForTests';
import { settingTrials } from './futuresSettingsForTests';
import type { AreaTrials } from './trialsForTests';

/**
 * Trials for each kind of change in futures: another device changes the record while the user's form is open, and the form must not
 * be sent with outdated values. `undefined` for changes to which no displayed value matters.
 */
export const futuresTrials: AreaTrials<'futures'> = {
  ...positionTrials,
  ...orderTrials,
  ...settingTrials,
  ...oneClickTrials,
  'futures.applyForTrial': undefined,
  'futures.applyForVirtual': undefined,
  'futures.cancel': undefined,
  'futures.cancelAll': undefined,
  'futures.cancelOneClick': undefined,
  'futures.cancelPartExit': undefined,
  'futures.cancelTrend': undefined,
  'futures.cancelTrigger': undefined,
  'futures.openAccount': undefined,
  'futures.openOneClick': undefined,
  'futures.openReversed': undefined,
  'futures.positionMode': undefined,
  // Tested in `futures/trialFund`, as each coupon can be redeemed only once.
  'futures.redeemCoupon': undefined,
  'futures.reverse': undefined,
  'futures.reverseOneClickEnd': undefined,
  'futures.slippage': undefined,
};
