import { byKind, type ForKind } from '@/bot/byKind';
import { isLastTerm } from '@/bot/card/presentations/earn';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { showGridRangeOut } from '@/bot/screens/change/openers';
import type { ActionHandler, Actions } from './actionParts';
import { dualActions, isDualBusy } from './dualActions';
import { futuresGridActions, hedgeActions, loanGridActions, spotGridActions } from './gridActions';
import {
  arbitrageActions,
  basketActions,
  copyActions,
  groupActions,
  martingaleActions,
  moneyActions,
  planActions,
  tradeActions,
} from './otherActions';

interface KindActions {
  /** Specific actions of a running bot, most important first. `isHeld`: the bot is waiting for its price. */
  own: ((bot: ExchangeOrder, isHeld: boolean) => Actions) | undefined;
  /** Action when the price has left the range, if it offers more than changing the range. */
  whenOut: ActionHandler | undefined;
  hasNote: boolean;
  /** Returns false if the user can't close the running bot. Defaults to true. */
  canClose?: (bot: ExchangeOrder) => boolean;
  /** Replaces all actions, for bots of another service. */
  all?: (bot: ExchangeOrder) => Actions;
  /** Returns true while the service processes a change, as it does not report the completion. */
  isBusy?: (bot: ExchangeOrder) => boolean;
}

const plain: KindActions = { own: undefined, whenOut: undefined, hasNote: true };
const spotGrid: KindActions = { own: spotGridActions, whenOut: showGridRangeOut, hasNote: true };
const loanGrid: KindActions = { ...plain, own: loanGridActions };
const martingale: ForKind<KindActions, 'martingale' | 'futures_martingale'> = {
  ...plain,
  own: martingaleActions,
};
const trade: KindActions = { ...plain, own: tradeActions };
const arbitrage: ForKind<KindActions, 'fsa' | 'cm_fsa'> = { ...plain, own: arbitrageActions };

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
  future_grid_v4: { ...plain, own: futuresGridActions },
  future_hedge_grid: { ...plain, own: hedgeActions },
  martingale,
  futures_martingale: martingale,
  smart_rebalance: { ...plain, own: basketActions },
  smart_copy: { ...plain, own: moneyActions },
  aip: plain,
  enhanced_aip: { ...plain, own: planActions },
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
  order_group: { own: groupActions, whenOut: undefined, hasNote: false },
  copy_bot: { ...plain, own: copyActions },
  dual_auto: { ...plain, all: dualActions, isBusy: isDualBusy },
  bitfinex_certificate: { ...plain, canClose: (bot) => !isLastTerm(bot) },
});
