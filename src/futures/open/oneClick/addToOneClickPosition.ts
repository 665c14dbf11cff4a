import { firstValueFrom } from 'rxjs';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import type { ExitMode } from '@/futures/exits/exit';
import { defineOneClickChange } from '@/futures/oneClick/defineOneClickChange';
import { openQuantityOf } from '@/futures/oneClick/figures';
import { addPosition, precheckAddPosition } from '@/futures/oneClick/OneClickAPI';
import { oneClickLockKey, type SlippageLimit, withPositionRefresh } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { isPriceStillAcceptable } from '@/futures/open/sharedPrices';
import { queryPrice } from '@/futures/pair/queryPrice';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';

const investOf = ({ quote_invest }: OneClickOrder) => new SafeDecimal(orNaN(quote_invest));

interface MarketOptions extends SlippageLimit {
  /** Traded price of the pair when the form was displayed. Without it, any current price is accepted. */
  latestPrice?: Numeric;
}

/**
 * All take-profits or all stop-losses of a position. Sorted, as the server returns those for parts of the position in any order,
 * and another order must not count as a change.
 */
const displayedExitsOf = ({ exits, partExits = [] }: OneClickOrder, exitMode: ExitMode) =>
  [...(exits ?? []), ...partExits.toSorted((a, b) => String(a.id).localeCompare(String(b.id)))].filter(
    ({ mode }) => mode === exitMode,
  );

/**
 * Increases a one-click position: a futures position with its own margin, which the server manages as one order. Its leverage stays
 * the same. `quote_invest`: the additional investment, in the margin coin.
 */
export const addToOneClickPosition = defineOneClickChange({
  // If one of these values has changed since the user saw them, nothing is sent.
  ifUnchanged: (order) => ({
    size: openQuantityOf(order).toFixed(),
    leverage: order.leverage ?? '1',
    // The exits of the position will also close what is added.
    takeProfit: displayedExitsOf(order, 'tp'),
    stopLoss: displayedExitsOf(order, 'sl'),
  }),
  run: (
    { hm_order_id, base, quote, side, seen: { leverage }, precondition, sendAndCompare },
    quote_invest: string,
    onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
    { slippage, latestPrice }: MarketOptions = {},
  ): Promise<ChangeOutcome> =>
    change({
      lockKey: oneClickLockKey(hm_order_id),
      kind: 'futures.raiseOneClick',
      choice: { hm_order_id, quote_invest, ...omitEmptyFields({ slippage }) },
      precondition,
      // The recommended slippage can change between two taps.
      dedupeBy: (choice) => choice.quote_invest,
      steps: async (choice, tools) => {
        // Not in `tools.check`, whose checks run again just before the request is sent: the input stays the same until then.
        if (!new SafeDecimal(choice.quote_invest).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
        // Only for the server's validation: the liquidation price that it returns isn't needed.
        await tools.check(async () => {
          await firstValueFrom(precheckAddPosition(choice));
        });
        // Slippage is measured from the price when the order arrives, so the price has to be checked here.
        await tools.check(async () => {
          const currentPrice = await firstValueFrom(
            requireLivePrice(queryPrice({ symbol: `${base}/${quote}`, base, quote })),
          );
          if (!isPriceStillAcceptable(side, currentPrice, latestPrice)) throw new OutdatedError();
        });
        // Without a limit for the slippage, the user is warned if it would be large.
        if (!Number(slippage))
          await tools.check(() =>
            checkSlippageWithWarning({
              pair: { base, quote },
              side,
              quantity: new SafeDecimal(choice.quote_invest).times(leverage).toFixed(),
              quantityType: 'quote',
              tradeType: 'futures',
            }),
          );
        // After a lost response, compares the investment, which shows whether the request was applied.
        return sendAndCompare(tools, {
          valueOf: investOf,
          request: (requestId) => addPosition(choice, requestId),
        });
      },
      onOutcome: withPositionRefresh(onOutcome),
    }),
});
