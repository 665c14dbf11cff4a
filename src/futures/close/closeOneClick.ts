import { amountDedupeKey } from '@/change/amountDedupeKey';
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
  /** Whether the user is asked before an order without a limit that would trade far from the price. */
  isAsked?: boolean;
  /** Where a share was chosen: see `ClosedPart`. */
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

/** Closes a part of a position: a quantity of the pair, without a sign. */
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
    dedupeBy: (chosen) => amountDedupeKey(chosen.quantity, closing.share),
    steps: async (chosen, tools) => {
      // A quantity of 0 would close everything.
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

/** Closes a position, or calls off an opening that waits. */
export const closeOneClick = (
  order: OneClickPosition,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
  closing: Closing = {},
): Promise<ChangeOutcome> =>
  change({
    lockKey: oneClickLockKey(order.hm_order_id),
    what: 'futures.closeOneClick',
    choice: order.hm_order_id,
    steps: async (id, tools) => {
      // All of it is closed, also what another device has added since. One that is still being opened is meant to grow.
      if (!isNotFullFilledOrder(order))
        await tools.check(async () => {
          if ((await heldNow(order)).greaterThan(heldBy(order).abs())) throw new OutdatedError();
        });
      await checkSlippage(order, heldBy(order).abs(), closing, tools);
      return tools.send(
        (once) =>
          OneClickAPI.close(
            id,
            // Of one that is still being opened, what has filled goes too.
            given({ slippage: closing.slippage, close_position: isNotFullFilledOrder(order) || undefined }),
            once,
          ),
        findOnce(id, (now) => isHistoryOrder(now) || stepOf(now) === 'close'),
      );
    },
    tell: followed(tell),
  });
