import { currentRangeOf } from '@/bot/change/adjust/adjustFuturesGrid';
import type { AdjustParams } from '@/bot/change/adjust/adjustRequest';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

interface Addition {
  /** Amount in the quote coin. */
  investment: string;
  /** In the quote coin. Only added immediately: ignored with a `condition`. */
  extraMargin?: string;
  /** Trigger price of the traded pair, not the displayed one. Without it, the funds are added immediately. */
  condition?: string;
}

/** Request parameters for adding funds without changing the range or reinvesting profit. */
export const addFundsParams = (
  bot: ExchangeOrder,
  { investment, extraMargin, condition }: Addition,
): AdjustParams =>
  condition
    ? { type: AdjustParamsType.invest_in_trigger, quote_investment: investment, condition }
    : {
        ...currentRangeOf(bot),
        type: AdjustParamsType.adjust_params,
        quote_investment: investment,
        extra_margin_amount: extraMargin,
      };
