import { firstValueFrom, map } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { verifyOrderLazily } from '@/account/verification/order/verifyOrderLazily';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { reliesOnNothing } from '@/change/basis';
import { change, type Tools } from '@/change/change';
import {
  createFollowUp,
  defineFollowUp,
  dropFollowUps,
  type FollowUp,
  isSettled,
} from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { askHeld } from '@/order/submit/askHeld';
import { type EditedOrder, tellEdited } from '@/order/submit/editedOrder';
import { orderGone } from '@/order/submit/orderGone';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { findEndedSpotOrder, sendCancelSpotOrder } from './cancelSpotOrder';
import { checkLimitPrice } from './checkLimitPrice';
import { priceWithFee } from './fees';
import { isPurchase } from './isPurchase';
import { refreshSpotOrders, spotOrderLockKey } from './liveSpotOrders';
import { getSpotOrder } from './orderRequests';
import { createSpotOrder, findSpotOrder, spotSizeOf, type SpotUIOrder } from './spotOrder';

const readNow = ({ symbol, id }: Pick<ExchangeOrder, 'symbol' | 'id'>) =>
  firstValueFrom(getSpotOrder(symbol, id));

/** What an order still waits for; unknown where the exchange doesn't tell what was filled. */
const restOf = ({ exchangeCustomOrder: inner }: ExchangeOrder, amount: string | number) =>
  new SafeDecimal(amount).minus(inner?.filled_amount ?? Number.NaN);

/** What is left to be ordered. Throws when there is nothing, or too little for an order. */
const newOrderOf = (
  order: ExchangeOrder,
  { price, amount }: EditedOrder,
  symbol: ExchangeSymbol,
): SpotUIOrder => {
  const rest = restOf(order, amount);
  const { filled_amount: filled = 0, side, type } = order.exchangeCustomOrder ?? {};
  const isBuy = isPurchase(side);
  if (rest.isNaN() || isBuy === undefined) throw new Error($st('error_code_FIGURE_UNKNOWN'));
  if (!rest.greaterThan(0))
    throw new Error($st('orders_edit_below_filled', { filled: $stn(filled), coin: symbol.baseDisplay }));
  const form: SpotUIOrder = {
    symbol,
    side: isBuy ? 'BUY' : 'SELL',
    orderType: 'LIMIT',
    isPostOnly: type === ExchangeOrderType.post,
    amount: rest.toFixed(),
    price,
    curPrice: price,
  };
  spotSizeOf(form);
  return form;
};

/** How much an order holds back: of the quote coin for a purchase, with its fee, and of the base coin for a sale. */
const costOf = (order: ExchangeOrder, price: string | number, amount: string | number, feeRate: number) =>
  restOf(order, amount).times(isPurchase(order.exchangeCustomOrder?.side) ? priceWithFee(price, feeRate) : 1);

interface Options {
  symbol: ExchangeSymbol;
  /** What the user can spend beside what the order holds back. */
  available: number;
  /** The share of its value that an order costs if it trades at once. */
  feeRate?: number;
  verify: CreateOrderVerify;
  /** The old order is gone. What the exchange asks about the new one must not be covered. */
  onCancelled?: () => void;
}

/** The new order was found after a lost response. */
export const editedSpotOrderFollowUp = defineFollowUp({
  kind: 'spot.editedOrder',
  find: (order: SpotUIOrder, sent) => findSpotOrder(order, sent),
  run: async () => {
    toast($st('orders_edit_done'));
    return true;
  },
});

/** An edit whose old order is being cancelled. */
interface Edit {
  old: Pick<ExchangeOrder, 'id' | 'symbol'>;
  edited: EditedOrder;
  symbol: ExchangeSymbol;
}

const replacementOf = async ({ old, edited, symbol }: Edit): Promise<SpotUIOrder> => {
  const ended = await readNow(old);
  if (!ended || ended.isRunning) throw orderGone();
  return newOrderOf(ended, edited, symbol);
};

const placeNew = async (
  tools: Tools,
  id: string,
  order: SpotUIOrder,
  verify: CreateOrderVerify,
  carriesOut?: FollowUp,
) => {
  const followUp = createFollowUp(editedSpotOrderFollowUp, order, { carriesOut });
  const placed = await sendOrder(tools, {
    lockKey: spotOrderLockKey(id),
    request: (once, txnID) => createSpotOrder(order, once, txnID),
    look: (sent) => findSpotOrder(order, sent),
    verify,
    askAgain: () => askHeld({ ...order, pair: order.symbol }),
    followUp,
  });
  await dropFollowUps(followUp);
  return placed;
};

/** The old order is cancelled, but the new one was not placed: asks the user whether to place it at the current price. */
const finishLate = async (edit: Edit, carriesOut?: FollowUp): Promise<ChangeOutcome> => {
  const { old, edited, symbol } = edit;
  const end = await change({
    lockKey: spotOrderLockKey(old.id),
    what: 'spot.edit/late',
    basis: reliesOnNothing(
      'the old order has ended, and the rest is calculated from it right before sending',
    ),
    choice: edited,
    steps: async ({ price }, tools) => {
      const order = await replacementOf(edit);
      const { side, isPostOnly = false } = order;
      await tools.check(() => checkLimitPrice({ pair: symbol, side, price, isPostOnly }));
      await tools.ask(askHeld({ ...order, pair: symbol, text: $st('orders_edit_late') }));
      return placeNew(tools, old.id, order, verifyOrderLazily, carriesOut);
    },
    tell: reportOrderOutcome($st('orders_edit_done')),
  });
  await refreshSpotOrders();
  return end;
};

/** The old order has ended after a lost response or a restart. */
export const editSpotFollowUp = defineFollowUp({
  kind: 'spot.edit',
  find: ({ old }: Edit) => findEndedSpotOrder(old).pipe(map((ended) => ended && true)),
  run: async (edit, { followUp }) => {
    const ended = await readNow(edit.old);
    // Nothing is left to order if it was filled instead.
    if (ended && restOf(ended, edit.edited.amount).lessThanOrEqualTo(0)) return true;
    return isSettled(await finishLate(edit, followUp));
  },
});

/**
 * Cancels the old order, and places a new one for what was not filled by then: together they never trade more than the user
 * wants.
 */
export const editSpotOrder = async (
  shown: ExchangeOrder,
  edited: EditedOrder,
  { symbol, available, feeRate = 0, verify, onCancelled }: Options,
) => {
  const edit: Edit = { old: { id: shown.id, symbol: shown.symbol }, edited, symbol };
  const cancelling = createFollowUp(editSpotFollowUp, edit);
  const tell = tellEdited(shown.id, symbol);
  const end = await change({
    lockKey: spotOrderLockKey(shown.id),
    what: 'spot.edit',
    choice: edited,
    basis: reliesOnNothing('orders never change: an edited one is replaced, less what was filled by then'),
    steps: async (chosen, tools) => {
      const open = await readNow(shown);
      const inner = open?.exchangeCustomOrder;
      if (!open?.isRunning || !inner) throw orderGone();
      newOrderOf(open, chosen, symbol);
      const isBuy = isPurchase(inner.side);
      const more = costOf(open, chosen.price, chosen.amount, feeRate).minus(
        costOf(open, inner.price, inner.amount, feeRate),
      );
      if (more.greaterThan(available)) {
        const coin = isBuy ? symbol.quoteDisplay : symbol.baseDisplay;
        throw new Error($st('spot_order_too_much', { coin }));
      }
      const isPostOnly = inner.type === ExchangeOrderType.post;
      const side = isBuy ? 'BUY' : 'SELL';
      await tools.check(() => checkLimitPrice({ pair: open, side, price: chosen.price, isPostOnly }));
      await sendCancelSpotOrder(open, tools, cancelling);
      onCancelled?.();
      return placeNew(tools, open.id, await replacementOf(edit), verify, cancelling);
    },
    tell: (ended) => {
      const isHalf = ended.end !== 'accepted' && ended.end !== 'unknown' && ended.done > 0;
      tell(ended, isHalf ? () => void finishLate(edit) : undefined);
    },
  });
  if (end.end !== 'unknown') await dropFollowUps(cancelling);
  await refreshSpotOrders();
  return end;
};
