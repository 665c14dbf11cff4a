import type { DCAutoSubOrderType, DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import type { DualBotChoice } from '@/earn/dual/strategies/createOrder';
import type { DualCoinType } from '@/earn/dual/terms';

/**
 * Initial values of the form for a new bot that repeats dual investments. Missing ones are taken from the last use, or from the
 * defaults.
 */
export interface StrategyStart {
  kind?: DCAutoSubOrderType;
  base?: string;
  /** Currency of the prices, such as US dollars: not always a coin. */
  quote?: string;
  /** The quote coin that is invested or paid out. */
  currency?: string;
  /** Whether the base coin or the currency is invested. */
  side?: DualCoinType;
  /** Bot whose parameters fill the form, to create it again or to copy it. */
  from?: DualAutoBotOrder;
  /** Id of the bot to copy, if it belongs to another user. */
  copyFrom?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    DualStrategyPage: StrategyStart | undefined;
    DualStrategyAmountPage: Omit<DualBotChoice, 'amount'> & {
      /** Called when the user turns reinvesting on or off, to keep that if the user goes back and selects another product. */
      onReinvests?: (reinvests: boolean) => void;
    };
    DualStrategyConfirmPage: DualBotChoice;
  }
}
