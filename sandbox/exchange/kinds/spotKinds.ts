import type { Kind } from '../bots/bot';
import type { Positions } from '../futures/positions';
import { plannedTrade } from './orders/plannedTrade';
import { flexibleDeposit } from './lending/deposit';
import { endlessLadders } from './spotGrid/ladders';
import { lending } from './lending/lending';
import { loanGrid } from './spotGrid/loanGrid';
import { martingale } from './martingale/martingale';
import { rebalance } from './rebalance/rebalance';
import { partedOrder, recurringBuy } from './orders/recurring';
import { stopLimit } from './orders/stopLimit';
import { smartCopy } from './copy/smartCopy';
import { spotGrid } from './spotGrid/spotGrid';
import { spotOneClick } from './oneClick/spotOneClick';

/** The bots, and deposits, that work with money of the spot account. */
export const createSpotKinds = (positions: Positions): readonly Kind[] => [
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
  partedOrder,
  stopLimit('stopLimit'),
  stopLimit('stop_limit_pro'),
  plannedTrade('trailingStop'),
  plannedTrade('smartTrade'),
  smartCopy(positions),
  spotOneClick,
  flexibleDeposit,
  lending,
];
