import type { DCAutoSubOrderType, DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import type { DualBotChoice } from '@/earn/dual/strategies/createOrder';
import type { DualCoinType } from '@/earn/dual/terms';

/** With what the form of a new bot begins. What is missing is as it was last time, or as most want it. */
export interface StrategyStart {
  kind?: DCAutoSubOrderType;
  base?: string;
  quote?: string;
  currency?: string;
  side?: DualCoinType;
  /** A bot that is made again, or copied: the form is filled as its was. */
  from?: DualAutoBotOrder;
  /** The id of somebody else's bot that is copied. */
  copyFrom?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    DualStrategyPage: StrategyStart | undefined;
    DualStrategyAmountPage: Omit<DualBotChoice, 'amount'>;
    DualStrategyConfirmPage: DualBotChoice;
  }
}
