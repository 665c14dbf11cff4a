import { amountDedupeKey } from '@/change/amountDedupeKey';
import { change, type ChangeTools } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { mustStayTrue } from '@/change/createChangeDefiner';
import type { FollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { defineOneClickClosing } from '@/futures/oneClick/defineOneClickChange';
import { isHistoryOrder, isNotFullFilledOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { marketStepOf } from '@/futures/oneClick/marketStep';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import {
  findAppliedChange,
  withPositionRefresh,
  type SlippageLimit,
  oneClickLockKey,
} from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { oppositeOf } from '@/order/terms';

// Closes one-click positions: the server manages each as one order with its own margin.

// These conditions are also true if the size is unknown (`NaN`), as that must not prevent closing.

/** Whether at least this quantity is still open. */
const isStillOpen = (order: OneClickOrder, quantity: Numeric) =>
  !openQuantityOf(order).abs().lessThan(quantity);

/** Whether the position is no larger than the user has seen it. */
const hasNotGrown = (order: OneClickOrder, seenQuantity: Numeric) =>
  !openQuantityOf(order).abs().greaterThan(seenQuantity);

interface ClosingOptions extends SlippageLimit {
  /** Warn of a high slippage, unless `slippage` limits it. */
  hasSlippageWarning?: boolean;
  /** The share of the position that the user chose, if any: see `amountDedupeKey`. */
  share?: number;
}

interface PartClosing extends ClosingOptions {
  /** The step that follows the closing. The caller runs it. */
  followUp?: FollowUp;
}

const checkSlippage = async (
  { base, quote, side }: Pick<OneClickOrder, 'base' | 'quote' | 'side'>,
  quantity: Numeric,
  { slippage, hasSlippageWarning }: ClosingOptions,
  { check }: ChangeTools,
) => {
  if (!hasSlippageWarning || Number(slippage)) return;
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

/** Closes a part of a position. `quantity` is unsigned, in the base coin. */
export const closeOneClickPart = defineOneClickClosing({
  // Nothing is sent if the position has become smaller than `quantity` since it was displayed.
  ifUnchanged: (order, quantity: Numeric) => ({ size: mustStayTrue(isStillOpen(order, quantity)) }),
  run: (
    order,
    quantity: Numeric,
    onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
    closing: PartClosing = {},
  ): Promise<ChangeOutcome> =>
    change({
      lockKey: oneClickLockKey(order.hm_order_id),
      kind: 'futures.lowerOneClick',
      choice: new SafeDecimal(quantity).toFixed(),
      precondition: order.precondition,
      dedupeBy: (closedQuantity) => amountDedupeKey(closedQuantity, closing.share),
      steps: async (closedQuantity, tools) => {
        // The server would close everything for 0.
        if (!new SafeDecimal(closedQuantity).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
        // `seen` is the result of `ifUnchanged` for the displayed position. If that was too small already, nothing has changed
        // since, so `precondition` accepts it.
        const wasLargeEnough = order.seen.size.isMet;
        if (!wasLargeEnough) throw new OutdatedError();
        await checkSlippage(order, closedQuantity, closing, tools);
        const part = { quantity: closedQuantity, slippage: closing.slippage };
        return order.sendAndCompare(tools, {
          valueOf: (latest) => openQuantityOf(latest).abs(),
          request: (requestId) => OneClickAPI.reduce(order.hm_order_id, part, requestId),
          followUp: closing.followUp,
        });
      },
      onOutcome: withPositionRefresh(onOutcome),
    }),
});

interface DisplayedSize {
  quantity: SafeDecimal;
  /** The order that opens the position isn't completely filled. */
  isOpening: boolean;
}

const closeWhole = defineOneClickClosing({
  // The request closes all of the position, so also what was added since the user saw it. While the position is being opened, it
  // is expected to grow, so nothing is checked.
  ifUnchanged: (order, { quantity, isOpening }: DisplayedSize) =>
    isOpening ? undefined : { size: mustStayTrue(hasNotGrown(order, quantity)) },
  run: (
    order,
    { quantity, isOpening }: DisplayedSize,
    onOutcome: (outcome: ChangeOutcome) => void,
    closing: ClosingOptions,
  ): Promise<ChangeOutcome> =>
    change({
      lockKey: oneClickLockKey(order.hm_order_id),
      kind: 'futures.closeOneClick',
      choice: order.hm_order_id,
      precondition: order.precondition,
      steps: async (id, tools) => {
        await checkSlippage(order, quantity, closing, tools);
        return tools.send(
          (requestId) =>
            OneClickAPI.close(
              id,
              // Also close what was filled while the position is still being opened.
              omitEmptyFields({ slippage: closing.slippage, close_position: isOpening || undefined }),
              requestId,
            ),
          // With a slippage limit, closing can take a while. The request has succeeded as soon as the server has started to close.
          findAppliedChange(id, (latest) => isHistoryOrder(latest) || marketStepOf(latest) === 'close'),
        );
      },
      onOutcome: withPositionRefresh(onOutcome),
    }),
});

/** Closes a position, or cancels one that is still waiting to be opened. */
export const closeOneClick = (
  order: OneClickOrder,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
  closing: ClosingOptions = {},
): Promise<ChangeOutcome> => {
  const displayed = { quantity: openQuantityOf(order).abs(), isOpening: isNotFullFilledOrder(order) };
  return closeWhole(order, displayed, onOutcome, closing);
};
