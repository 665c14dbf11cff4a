import { byKind } from '@/bot/byKind';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { arbitrageInvestment } from './arbitrageMoney';
import { basketMoney } from './basketMoney';
import type { BotMoney } from './BotMoney';
import {
  copyMoney,
  futuresMartingaleMoney,
  gridMoney,
  martingaleMoney,
  planMoney,
  positionMoney,
  signalMoney,
} from './investments';

/** Transferable funds by bot type. A missing type is a compile error. */
const fundsByType = byKind<((bot: ExchangeOrder) => BotMoney | undefined) | undefined>({
  grid: undefined,
  gridClassic: undefined,
  gridPro: undefined,
  gridV3: gridMoney,
  gridV4: gridMoney,
  grid_v5: gridMoney,
  ig: undefined,
  gridShort: undefined,
  gridLoan: undefined,
  gridLeverage: undefined,
  gridLeverageShort: undefined,
  gridFuture: undefined,
  future_grid_v4: undefined,
  future_hedge_grid: undefined,
  martingale: martingaleMoney,
  futures_martingale: futuresMartingaleMoney,
  smart_rebalance: basketMoney,
  smart_copy: signalMoney,
  aip: undefined,
  enhanced_aip: planMoney,
  twap: undefined,
  fsa: arbitrageInvestment,
  cm_fsa: arbitrageInvestment,
  reverse_fsa: undefined,
  stopLimit: undefined,
  stop_limit_pro: undefined,
  trailingStop: undefined,
  trailingBuy: undefined,
  trailingSell: undefined,
  smartTrade: undefined,
  futures_smart_trade: positionMoney,
  futures_lite: undefined,
  order_group: undefined,
  copy_bot: copyMoney,
  dual_auto: undefined,
  bitfinex_certificate: undefined,
});

/** Undefined for bots without transfers, and for those with sheets of their own. */
export const moneyOf = (bot: ExchangeOrder): BotMoney | undefined => fundsByType(bot.orderType)?.(bot);
