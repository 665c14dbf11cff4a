import { amountDedupeKey } from '@/change/amountDedupeKey';
import { basisNotDeclared } from '@/change/basis';
import { change, type Tools } from '@/change/change';
import { OutdatedError } from '@/change/checks';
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
import { given } from '@/network/request/ask';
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
    basis: basisNotDeclared,
    dedupeBy: (chosen) => amountDedupeKey(chosen.quantity, closing.share),
    steps: async (chosen, tools) => {
      // The server would close everything for 0.
      if (!new SafeDecimal(chosen.quantity).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
      await tools.check(async () => {
        if ((await heldNow(chosen.order)).lessThan(chosen.quantity))
          throw tradeError('CLOSE_POSITION_MORE_THAN_CAN_BUY');
      });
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
    basis: basisNotDeclared,
    steps: async (id, tools) => {
      // This closes the whole position, including what another device has added since. While it is being opened, growth is
      // expected.
      if (!isNotFullFilledOrder(order))
        await tools.check(async () => {
          if ((await heldNow(order)).greaterThan(heldBy(order).abs())) throw new OutdatedError();
        });
      await checkSlippage(order, heldBy(order).abs(), closing, tools);
      return tools.send(
        (once) =>
          OneClickAPI.close(
            id,
            // Also close what was filled while the position is still being opened.
            given({ slippage: closing.slippage, close_position: isNotFullFilledOrder(order) || undefined }),
            once,
          ),
        findOnce(id, (now) => isHistoryOrder(now) || stepOf(now) === 'close'),
      );
    },
    tell: followed(tell),
  });
