/*
 * Runs an increase of a one-click position as one `change`. The steps go in order: the amount is
 * validated, the server prechecks it, the current price is compared with the one the user saw, and
 * slippage is checked if no limit was given. A step that throws ends the sequence, so the request
 * goes out through `sendCompared` only after the others have passed.
 */
import { firstValueFrom } from 'rxjs';
import { change } from '@/change/change';
import { Outdated } from '@/change/checks';
import { priceNow } from '@/change/priceNow';
import { type End, tellEnd } from '@/change/tellEnd';
import { addPosition, precheckAddPosition } from '@/futures/oneClick/OneClickAPI';
import { followed, type Market, oneClickInWork, sendCompared } from '@/futures/oneClick/oneClickInWork';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { isPriceAsSeen } from '@/futures/open/stillAsSeen';
import { queryPrice } from '@/futures/pair/queryPrice';
import { type Numeric, orUnknown, SafeDecimal } from '@/network/number/SafeDecimal';
import { given } from '@/network/request/ask';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';

/**
 * The figure handed to `sendCompared`: the invested amount, which is what this request raises.
 */
const investOf = ({ quote_invest }: OneClickPosition) => new SafeDecimal(orUnknown(quote_invest));

interface AtMarket extends Market {
  /** The pair's own, as the user has seen it. */
  latestPrice?: Numeric;
}

/** Puts more money into a position, at its leverage. */
export const addToOneClick = (
  order: OneClickPosition,
  quote_invest: string,
  tell: (end: End) => void = tellEnd(),
  { slippage, latestPrice }: AtMarket = {},
): Promise<End> => {
  // A position without a leverage counts as 1, so its slippage check uses exactly the added
  // amount.
  const { hm_order_id, base, quote, side, leverage = '1' } = order;
  return change({
    thing: oneClickInWork(hm_order_id),
    what: 'futures.raiseOneClick',
    choice: { hm_order_id, quote_invest, ...given({ slippage }) },
    // What is advised may arrive between two taps.
    sameBy: (added) => added.quote_invest,
    steps: async (added, tools) => {
      // Zero and negative amounts stop here, before the precheck is requested.
      if (!new SafeDecimal(added.quote_invest).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
      await tools.check(async () => {
        await firstValueFrom(precheckAddPosition(added));
      });
      // A slippage counts from the price of the order's arrival, wherever that is by then.
      await tools.check(async () => {
        const now = await firstValueFrom(priceNow(queryPrice({ symbol: `${base}/${quote}`, base, quote })));
        if (!isPriceAsSeen(side, now, latestPrice)) throw new Outdated();
      });
      // A missing slippage gives NaN and '0' gives 0, so both count as no limit. The quantity
      // checked is the leveraged value, not the margin: adding 50 at a leverage of 10 checks 500
      // in the quote coin.
      if (!Number(slippage))
        await tools.check(() =>
          checkSlippageWithWarning({
            pair: { base, quote },
            side,
            quantity: new SafeDecimal(added.quote_invest).times(leverage).toFixed(),
            quantityType: 'quote',
            tradeType: 'futures',
          }),
        );
      return sendCompared(tools, {
        order,
        figureOf: investOf,
        request: (once) => addPosition(added, once),
      });
    },
    tell: followed(tell),
  });
};
