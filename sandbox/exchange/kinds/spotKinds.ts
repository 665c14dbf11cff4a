// Lists the simulated bot types that use the spot account.

import type { Kind } from '../bots/bot';
import type { Positions } from '../futures/positions';
import { smartCopy } from './copy/smartCopy';
import { flexibleDeposit } from './lending/deposit';
import { lending } from './lending/lending';
import { martingale } from './martingale/martingale';
import { spotOneClick } from './oneClick/spotOneClick';
import { plannedTrade } from './orders/plannedTrade';
import { orderInParts, recurringBuy } from './orders/recurring';
import { stopLimit } from './orders/stopLimit';
import { rebalance } from './rebalance/rebalance';
import { endlessLadders } from './spotGrid/ladders';
import { loanGrid } from './spotGrid/loanGrid';
import { spotGrid } from './spotGrid/spotGrid';

/** Bot types and deposits that use money of the spot account. `positions`: for smart copies, which also trade perpetuals. */
export const createSpotKinds = (positions: Positions): readonly Kind[] => [
  // Types of spot grids. In the sandbox, they differ in little more than their names.
  spotGrid('gridV3'),
  spotGrid('gridV4'),
  spotGrid('grid_v5'),
  spotGrid('grid'),
  spotGrid('gridClassic'),
  spotGrid('gridPro'),
  spotGrid('gridShort'),
  loanGrid('gridLoan'),
  loanGrid('gridLeverage'),
  loanGrid('gridLeverageShort'),
  spotGrid('ig', endlessLadders),
  martingale,
  rebalance,
  recurringBuy('aip'),
  recurringBuy('enhanced_aip'),
  orderInParts,
  stopLimit('stopLimit'),
  stopLimit('stop_limit_pro'),
  plannedTrade('trailingStop'),
  plannedTrade('smartTrade'),
  smartCopy(positions),
  spotOneClick,
  flexibleDeposit,
  lending,
];
