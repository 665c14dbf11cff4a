import { from } from 'rxjs';
import { amountDedupeKey } from '@/change/amountDedupeKey';
import { reliesOn, reliesOnNothing } from '@/change/basis';
import { change, type Tools } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { heldBy, isNotFullFilledOrder, isHistoryOrder } from '@/futures/oneClick/figures';
import { stepOf } from '@/futures/oneClick/marketStep';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import {
  findOnce,
  followed,
  heldNow,
  type Market,
  oneClickLockKey,
  sendCompared,
} from '@/futures/oneClick/oneClickLockKey';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { oppositeOf } from '@/order/terms';

interface Closing extends Market {
  /** Warn before a market order with a high slippage. */
  isAsked?: boolean;
  /** The chosen share, if any: see `ClosedPart`. */
  share?: number;
}

const checkSlippage = async (
  { base, quote, side }: OneClickPosition,
  quantity: Numeric,
  { slippage, isAsked }: Closing,
  { check }: Tools,
) => {
  if (!isAsked || Number(slippage)) return;
  await check(() =>
    checkSlippageWithWarning({
      pair: { base, quote },
      side: oppositeOf(side),
      quantity: new SafeDecimal(quantity).toFixed(),
      quantityType: 'base',
      tradeType: 'futures_close',
    }),
  );
};

/** Closes a part of a position. `quantity` is unsigned, in units of the pair. */
export const closePartOneClick = (
  order: OneClickPosition,
  quantity: Numeric,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
  closing: Closing = {},
): Promise<ChangeOutcome> =>
  change({
    lockKey: oneClickLockKey(order.hm_order_id),
    what: 'futures.lowerOneClick',
    choice: { order, quantity: new SafeDecimal(quantity).toFixed() },
    // A stop order or another device may have reduced the position.
    basis: reliesOn({
      seen: quantity,
      load: () => from(heldNow(order)),
      isStillFine: (held) => !new SafeDecimal(held).lessThan(quantity),
    }),
    dedupeBy: (chosen) => amountDedupeKey(chosen.quantity, closing.share),
    steps: async (chosen, tools) => {
      // The server would close everything for 0.
      if (!new SafeDecimal(chosen.quantity).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
      const { hm_order_id: id } = chosen.order;
      await checkSlippage(chosen.order, chosen.quantity, closing, tools);
      const part = { quantity: chosen.quantity, slippage: closing.slippage };
      return sendCompared(tools, {
        order: chosen.order,
        figureOf: (now) => heldBy(now).abs(),
        request: (once) => OneClickAPI.reduce(id, part, once),
      });
    },
    tell: followed(tell),
  });

/** Closes a position, or cancels one that is still waiting to be opened. */
export const closeOneClick = (
  order: OneClickPosition,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
  closing: Closing = {},
): Promise<ChangeOutcome> =>
  change({
    lockKey: oneClickLockKey(order.hm_order_id),
    what: 'futures.closeOneClick',
    choice: order.hm_order_id,
    // This closes the whole position, including what another device has added since.
    basis: isNotFullFilledOrder(order)
      ? reliesOnNothing('a position that is being opened still grows')
      : reliesOn({
          seen: heldBy(order).abs(),
          load: () => from(heldNow(order)),
          isStillFine: (now, seen) => !now.greaterThan(seen),
        }),
    steps: async (id, tools) => {
      await checkSlippage(order, heldBy(order).abs(), closing, tools);
      return tools.send(
        (once) =>
          OneClickAPI.close(
            id,
            // Also close what was filled while the position is still being opened.
            omitEmptyFields({
              slippage: closing.slippage,
              close_position: isNotFullFilledOrder(order) || undefined,
            }),
            once,
          ),
        findOnce(id, (now) => isHistoryOrder(now) || stepOf(now) === 'close'),
      );
    },
    tell: followed(tell),
  });
