import { byKind } from '@/bot/byKind';
import { isLastTerm } from '@/bot/card/faces/earn';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { showGridRangeOut } from '@/bot/screens/change/openers';
import type { Actions, Run } from './actionParts';
import { isDualBusy, ofDual } from './dualActions';
import { ofFuturesGrid, ofHedge, ofLoanGrid, ofSpotGrid } from './gridActions';
import {
  moneyActions,
  ofArbitrage,
  ofBasket,
  ofCopy,
  ofGroup,
  ofMartingale,
  ofPlan,
  ofTrade,
} from './otherActions';

interface KindActions {
  /** Specific actions of a running bot, most important first. `isHeld`: the bot is waiting for its price. */
  own: ((bot: ExchangeOrder, isHeld: boolean) => Actions) | undefined;
  /** Action when the price has left the range, if it offers more than changing the range. */
  whenOut: Run | undefined;
  hasNote: boolean;
  /** Returns false if the user can't close the running bot. Defaults to true. */
  canClose?: (bot: ExchangeOrder) => boolean;
  /** Replaces all actions, for bots of another service. */
  all?: (bot: ExchangeOrder) => Actions;
  /** Returns true while the service processes a change, as it does not report the completion. */
  isBusy?: (bot: ExchangeOrder) => boolean;
}

const plain: KindActions = { own: undefined, whenOut: undefined, hasNote: true };
const spotGrid: KindActions = { own: ofSpotGrid, whenOut: showGridRangeOut, hasNote: true };
const loanGrid: KindActions = { ...plain, own: ofLoanGrid };
const martingale: KindActions = { ...plain, own: ofMartingale };
const trade: KindActions = { ...plain, own: ofTrade };
const arbitrage: KindActions = { ...plain, own: ofArbitrage };

/** `byKind` requires an entry for every kind. */
export const kindActions = byKind<KindActions>({
  grid: plain,
  gridClassic: plain,
  gridPro: plain,
  gridV3: spotGrid,
  gridV4: spotGrid,
  grid_v5: spotGrid,
  ig: plain,
  gridShort: plain,
  gridLoan: loanGrid,
  gridLeverage: loanGrid,
  gridLeverageShort: loanGrid,
  gridFuture: plain,
  future_grid_v4: { ...plain, own: ofFuturesGrid },
  future_hedge_grid: { ...plain, own: ofHedge },
  martingale,
  futures_martingale: martingale,
  smart_rebalance: { ...plain, own: ofBasket },
  smart_copy: { ...plain, own: moneyActions },
  aip: plain,
  enhanced_aip: { ...plain, own: ofPlan },
  twap: plain,
  fsa: arbitrage,
  cm_fsa: arbitrage,
  reverse_fsa: plain,
  stopLimit: plain,
  stop_limit_pro: plain,
  trailingStop: trade,
  trailingBuy: plain,
  trailingSell: plain,
  smartTrade: trade,
  futures_smart_trade: { ...plain, own: moneyActions },
  futures_lite: plain,
  order_group: { own: ofGroup, whenOut: undefined, hasNote: false },
  copy_bot: { ...plain, own: ofCopy },
  dual_auto: { ...plain, all: ofDual, isBusy: isDualBusy },
  bitfinex_certificate: { ...plain, canClose: (bot) => !isLastTerm(bot) },
});
