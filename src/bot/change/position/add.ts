import { keptRange } from '@/bot/change/adjust/adjustFuturesGrid';
import type { AdjustParams } from '@/bot/change/adjust/adjustRequest';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

interface Addition {
  /** In the quote coin. */
  investment: string;
  extraMargin?: string;
  /** The price at which the money is added; at once without one. */
  condition?: string;
}

/** What an addition says to the servers: the range stays, and so do profit and loss. */
export const addParams = (
  bot: ExchangeOrder,
  { investment, extraMargin, condition }: Addition,
): AdjustParams =>
  condition
    ? { type: AdjustParamsType.invest_in_trigger, quote_investment: investment, condition }
    : {
        ...keptRange(bot),
        type: AdjustParamsType.adjust_params,
        quote_investment: investment,
        extra_margin_amount: extraMargin,
      };
