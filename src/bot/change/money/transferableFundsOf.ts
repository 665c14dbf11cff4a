import { byBotType } from '@/bot/byBotType';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { arbitrageInvestment, coinArbitrageInvestment } from './arbitrageFunds';
import { copyFunds } from './copyFunds';
import { gridFunds } from './gridFunds';
import {
  futuresMartingaleFunds,
  martingaleFunds,
  planFunds,
  positionFunds,
  signalFunds,
} from './investments';
import { rebalanceFunds } from './rebalanceFunds';
import type { TransferableFunds } from './TransferableFunds';

/** Transferable funds by bot type. `undefined`: no transfers, or a sheet of its own. A missing type is a compile error. */
const fundsByType = byBotType<((bot: ExchangeOrder) => TransferableFunds | undefined) | undefined>({
  grid: undefined,
  gridClassic: undefined,
  gridPro: undefined,
  gridV3: gridFunds,
  gridV4: gridFunds,
  grid_v5: gridFunds,
  ig: undefined,
  gridShort: undefined,
  gridLoan: undefined,
  gridLeverage: undefined,
  gridLeverageShort: undefined,
  gridFuture: undefined,
  future_grid_v4: undefined,
  future_hedge_grid: undefined,
  martingale: martingaleFunds,
  futures_martingale: futuresMartingaleFunds,
  smart_rebalance: rebalanceFunds,
  smart_copy: signalFunds,
  aip: undefined,
  enhanced_aip: planFunds,
  twap: undefined,
  fsa: arbitrageInvestment,
  cm_fsa: coinArbitrageInvestment,
  reverse_fsa: undefined,
  stopLimit: undefined,
  stop_limit_pro: undefined,
  trailingStop: undefined,
  trailingBuy: undefined,
  trailingSell: undefined,
  smartTrade: undefined,
  futures_smart_trade: positionFunds,
  futures_lite: undefined,
  order_group: undefined,
  copy_bot: copyFunds,
  dual_auto: undefined,
  bitfinex_certificate: undefined,
});

/** Undefined for bots without transfers, and for those with sheets of their own, such as futures grids. */
export const transferableFundsOf = (bot: ExchangeOrder): TransferableFunds | undefined =>
  fundsByType(bot.orderType)?.(bot);
