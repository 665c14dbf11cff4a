import { byBotType, type ForKind } from '@/bot/byBotType';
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
  smartTradeActions,
  tradeActions,
} from './otherActions';

interface KindActions {
  /**
   * Actions of a running bot in addition to those that all kinds share, such as closing. Most important first.
   * `isBeyondLimit`: the price has passed the bot's opening limit, so the bot hasn't started yet.
   */
  specificActions: ((bot: ExchangeOrder, isBeyondLimit: boolean) => Actions) | undefined;
  /** Called by the tip that the price has left the range. If undefined, the tip opens the sheet that changes the range. */
  onOutOfRange: ActionHandler | undefined;
  /** The user can write a note about the bot. */
  hasNote: boolean;
  /** Returns false if the user can't close the running bot. Defaults to true. */
  canClose?: (bot: ExchangeOrder) => boolean;
  /** Replaces all actions, also the shared ones, for bots of another service. */
  replaceAll?: (bot: ExchangeOrder) => Actions;
  /** Returns true while the service processes a change, as it does not report the completion. */
  isBusy?: (bot: ExchangeOrder) => boolean;
}

const defaultActions: KindActions = { specificActions: undefined, onOutOfRange: undefined, hasNote: true };
const spotGrid: KindActions = {
  specificActions: spotGridActions,
  onOutOfRange: showGridRangeOut,
  hasNote: true,
};
const loanGrid: KindActions = { ...defaultActions, specificActions: loanGridActions };
const martingale: ForKind<KindActions, 'martingale' | 'futures_martingale'> = {
  ...defaultActions,
  specificActions: martingaleActions,
};
const trade: KindActions = { ...defaultActions, specificActions: tradeActions };
const arbitrage: ForKind<KindActions, 'fsa' | 'cm_fsa'> = {
  ...defaultActions,
  specificActions: arbitrageActions,
};

/** By bot type: see `src/bot/kinds/kinds.ts` for their meaning. `byBotType` requires an entry for every type. */
export const kindActions = byBotType<KindActions>({
  grid: defaultActions,
  gridClassic: defaultActions,
  gridPro: defaultActions,
  gridV3: spotGrid,
  gridV4: spotGrid,
  grid_v5: spotGrid,
  ig: defaultActions,
  gridShort: defaultActions,
  gridLoan: loanGrid,
  gridLeverage: loanGrid,
  gridLeverageShort: loanGrid,
  gridFuture: defaultActions,
  future_grid_v4: { ...defaultActions, specificActions: futuresGridActions },
  future_hedge_grid: { ...defaultActions, specificActions: hedgeActions },
  martingale,
  futures_martingale: martingale,
  smart_rebalance: { ...defaultActions, specificActions: basketActions },
  smart_copy: { ...defaultActions, specificActions: moneyActions },
  aip: defaultActions,
  enhanced_aip: { ...defaultActions, specificActions: planActions },
  twap: defaultActions,
  fsa: arbitrage,
  cm_fsa: arbitrage,
  reverse_fsa: defaultActions,
  stopLimit: defaultActions,
  stop_limit_pro: defaultActions,
  trailingStop: trade,
  trailingBuy: defaultActions,
  trailingSell: defaultActions,
  smartTrade: trade,
  futures_smart_trade: { ...defaultActions, specificActions: smartTradeActions },
  futures_lite: defaultActions,
  order_group: { specificActions: groupActions, onOutOfRange: undefined, hasNote: false },
  copy_bot: { ...defaultActions, specificActions: copyActions },
  dual_auto: { ...defaultActions, replaceAll: dualActions, isBusy: isDualBusy },
  // In its last term, the money is paid out automatically.
  bitfinex_certificate: { ...defaultActions, canClose: (bot) => !isLastTerm(bot) },
});
