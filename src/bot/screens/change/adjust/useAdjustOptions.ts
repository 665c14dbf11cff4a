import { useState } from 'react';
import type { AdjustCheckInfo } from '@/bot/change/adjust/adjustRequest';
import {
  type AdjustOption,
  getAdjustParamsOptionsWithNoReset,
  type Range,
} from '@/bot/change/adjust/rangeOptions';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { TypedRange } from '@/bot/screens/components/RangeFields';
import { showErrorToast, toast } from '@/component/toast/toast';

interface NewRange {
  /** The range as the user has entered it, in displayed prices. */
  typed: TypedRange;
  /** The same range in prices of the traded pair. */
  range: Range;
}

interface AdjustContext {
  /** The server's preview of the new range. */
  checkInfo: AdjustCheckInfo;
  /** Available balance in the quote coin; "NaN" if unknown. */
  balance: string;
}

/** Loads the options that the user has for a new price range, such as reinvesting the profit. Shows a toast if there are none. */
export const useAdjustOptions = (order: ExchangeOrder) => {
  const [loaded, setLoaded] = useState<NewRange & { options: AdjustOption[] }>();
  const [isLoading, setLoading] = useState(false);

  const load = async ({ typed, range }: NewRange, context: AdjustContext) => {
    if (isLoading) return;
    setLoading(true);
    try {
      const { resetOptions, noResetOptions } = await getAdjustParamsOptionsWithNoReset({
        ...range,
        ...context,
        // Includes the profit at the latest price.
        bot: botWithProfit(order.id).read() ?? order,
      });
      // Only grids with a loss have `noResetOptions`: these keep the original investment instead of deducting the loss.
      const options = [...resetOptions.optionInfos, ...(noResetOptions?.optionInfos ?? [])];
      if (options.length) setLoaded({ typed, range, options });
      else toast(resetOptions.errorMsg);
    } catch (error) {
      showErrorToast(error);
    }
    setLoading(false);
  };

  return { loaded, isLoading, load, discard: () => setLoaded(undefined) };
};
