import { from } from 'rxjs';
import { amountDedupeKey } from '@/change/amountDedupeKey';
import { change, type ChangeTools } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import type { FollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { isHistoryOrder, isNotFullFilledOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { marketStepOf } from '@/futures/oneClick/marketStep';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import {
  fetchOpenQuantity,
  findAppliedChange,
  withPositionRefresh,
  type SlippageLimit,
  oneClickLockKey,
  sendAndCompareQuantity,
} from '@/futures/oneClick/oneClickChanges';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { oppositeOf } from '@/order/terms';

interface Closing extends SlippageLimit {
  /** Warn of a high slippage, unless `slippage` limits it. */
  hasSlippageWarning?: boolean;
  /** The share of the position that the user chose, if any: see `amountDedupeKey`. */
  share?: number;
}

interface PartClosing extends Closing {
  /** The step that follows the closing. The caller runs it. */
  followUp?: FollowUp;
}

const checkSlippage = async (
  { base, quote, side }: OneClickPosition,
  quantity: Numeric,
  { slippage, hasSlippageWarning }: Closing,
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
export const closeOneClickPart = (
  order: OneClickPosition,
  quantity: Numeric,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
  closing: PartClosing = {},
): Promise<ChangeOutcome> =>
  change({
    lockKey: oneClickLockKey(order.hm_order_id),
    kind: 'futures.lowerOneClick',
    choice: { order, quantity: new SafeDecimal(quantity).toFixed() },
    // A stop order or another device may have reduced the position. No other change may delay closing it.
    precondition: expectUnchanged({
      displayed: quantity,
      load: () => from(fetchOpenQuantity(order)),
      isStillAcceptable: (openQuantity) => !new SafeDecimal(openQuantity).lessThan(quantity),
    }),
    dedupeBy: (choice) => amountDedupeKey(choice.quantity, closing.share),
    steps: async (choice, tools) => {
      // The server would close everything for 0.
      if (!new SafeDecimal(choice.quantity).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
      const { hm_order_id: id } = choice.order;
      await checkSlippage(choice.order, choice.quantity, closing, tools);
      const part = { quantity: choice.quantity, slippage: closing.slippage };
      return sendAndCompareQuantity(tools, {
        order: choice.order,
        figureOf: (latest) => openQuantityOf(latest).abs(),
        request: (requestId) => OneClickAPI.reduce(id, part, requestId),
        followUp: closing.followUp,
      });
    },
    onOutcome: withPositionRefresh(onOutcome),
  });

/** Closes a position, or cancels one that is still waiting to be opened. */
export const closeOneClick = (
  order: OneClickPosition,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
  closing: Closing = {},
): Promise<ChangeOutcome> =>
  change({
    lockKey: oneClickLockKey(order.hm_order_id),
    kind: 'futures.closeOneClick',
    choice: order.hm_order_id,
    // This closes the whole position, including what another device has added since.
    precondition: isNotFullFilledOrder(order)
      ? noPrecondition('a position that is being opened still grows')
      : expectUnchanged({
          displayed: openQuantityOf(order).abs(),
          load: () => from(fetchOpenQuantity(order)),
          isStillAcceptable: (latest, displayed) => !latest.greaterThan(displayed),
        }),
    steps: async (id, tools) => {
      await checkSlippage(order, openQuantityOf(order).abs(), closing, tools);
      return tools.send(
        (requestId) =>
          OneClickAPI.close(
            id,
            // Also close what was filled while the position is still being opened.
            omitEmptyFields({
              slippage: closing.slippage,
              close_position: isNotFullFilledOrder(order) || undefined,
            }),
            requestId,
          ),
        // With a slippage limit, closing can take a while. The request has succeeded as soon as the server has started to close.
        findAppliedChange(id, (latest) => isHistoryOrder(latest) || marketStepOf(latest) === 'close'),
      );
    },
    onOutcome: withPositionRefresh(onOutcome),
  });
