import type { Kind } from '../bot';
import type { Positions } from '../futures/positions';
import { plannedTrade, stopLimit } from './conditional';
import { flexibleDeposit } from './deposit';
import { endlessLadders } from './ladders';
import { lending } from './lending';
import { loanGrid } from './loanGrid';
import { martingale } from './martingale';
import { rebalance } from './rebalance';
import { partedOrder, recurringBuy } from './recurring';
import { smartCopy } from './smartCopy';
import { spotGrid } from './spotGrid';
import { spotOneClick } from './spotOneClick';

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
