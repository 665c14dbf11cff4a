import { byKind } from '@/bot/byKind';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { BotFace } from './BotFace';
import { arbitrage, coinArbitrage, reverseArbitrage } from './faces/arbitrages';
import { rebalance, smartCopy } from './faces/baskets';
import { container } from './faces/containers';
import { dual, lending } from './faces/earn';
import { futuresGrid, hedgeGrid } from './faces/futuresGrids';
import { loanGrid } from './faces/loanGrids';
import { martingale } from './faces/martingales';
import { inParts, purchases } from './faces/recurring';
import { futuresTrade, smartTrade, stopOrder, trailingOrder, trailingStop } from './faces/singleTrades';
import { curvedGrid, spotGrid } from './faces/spotGrids';

/** Display definitions by bot type. A missing type is a compile error. */
const faces = byKind<BotFace>({
  grid: spotGrid,
  gridClassic: spotGrid,
  gridPro: spotGrid,
  gridV3: spotGrid,
  gridV4: curvedGrid,
  grid_v5: curvedGrid,
  ig: spotGrid,
  gridShort: spotGrid,
  gridLoan: loanGrid,
  gridLeverage: loanGrid,
  gridLeverageShort: loanGrid,
  gridFuture: spotGrid,
  future_grid_v4: futuresGrid,
  future_hedge_grid: hedgeGrid,
  martingale,
  futures_martingale: martingale,
  smart_rebalance: rebalance,
  smart_copy: smartCopy,
  aip: purchases,
  enhanced_aip: purchases,
  twap: inParts,
  fsa: arbitrage,
  cm_fsa: coinArbitrage,
  reverse_fsa: reverseArbitrage,
  stopLimit: stopOrder,
  stop_limit_pro: stopOrder,
  trailingStop,
  trailingBuy: trailingOrder,
  trailingSell: trailingOrder,
  smartTrade,
  futures_smart_trade: futuresTrade,
  futures_lite: futuresTrade,
  order_group: container,
  copy_bot: container,
  dual_auto: dual,
  bitfinex_certificate: lending,
});

/** Undefined for manual orders, which have their own lists. */
export const faceOf = ({ orderType }: Pick<ExchangeOrder, 'orderType'>): BotFace | undefined =>
  faces(orderType);
