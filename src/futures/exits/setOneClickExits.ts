import { forkJoin, map } from 'rxjs';
import { CancelledSince, change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { openQuantityOf } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import {
  expectOneClickUnchanged,
  findAppliedChange,
  oneClickLockKey,
  withPositionRefresh,
} from '@/futures/oneClick/oneClickChanges';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { unknownFigureError } from '@/futures/unknownFigureError';
import { toOptionalId, toTimestamp } from '@/network/answer/fields';
import { tradeError } from '@/order/errors/tradeErrors';
import { cancelPending } from '@/order/submit/cancelPending';
import { toDisplayedExit, toTradedExit } from './displayedExits';
import type { Exit, ExitMode } from './exit';
import { parsePartExit, serializeExits, serializePartExit } from './serializeExits';

// Exits of one-click positions: one of each mode for the whole position, and any number of partial ones.

const byMode = (exits: readonly Exit[] = []): Partial<Record<ExitMode, Exit>> => ({
  tp: exits.find(({ mode }) => mode === 'tp'),
  sl: exits.find(({ mode }) => mode === 'sl'),
});

/**
 * Sets the take-profit and stop-loss of a whole position. A mode that isn't given stays as it is, and an empty exit is removed.
 * `order` is the position as the form displayed it. Its exits have the service's prices, while `exits` have displayed ones.
 */
export const setOneClickExits = (
  order: OneClickPosition,
  exits: readonly Exit[],
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  const { hm_order_id: orderId } = order;
  const tradedExits = exits.map((exit) => toTradedExit(order, exit));
  return change({
    lockKey: oneClickLockKey(orderId),
    kind: 'futures.exitsOneClick',
    // `byMode` takes the first exit of each mode, so the given ones replace existing ones.
    choice: byMode([...tradedExits, ...(order.exits ?? [])]),
    precondition: expectOneClickUnchanged(order, { isSizeAcceptable: () => true }),
    // Without the exit that the user didn't touch: another device can change it before a retry.
    dedupeBy: () => tradedExits,
    steps: async ({ tp, sl }, { send }) => {
      // The server replaces both at once, so both must be known: `isUnclear` marks unknown values. Unset exits are empty.
      if (!tp || !sl || tp.isUnclear || sl.isUnclear) throw unknownFigureError();
      const tpsl = [tp, sl];
      const quantityBefore = openQuantityOf(order).abs();
      return send(
        (requestId) => OneClickAPI.editTPSL({ orderId, tpsl }, requestId),
        findAppliedChange(
          orderId,
          (latest) =>
            latest.exits !== undefined &&
            serializeExits(latest.exits) === serializeExits(tpsl) &&
            // An exit that was triggered is gone as well, but has closed something.
            !openQuantityOf(latest).abs().lessThan(quantityBefore),
        ),
      );
    },
    onOutcome: withPositionRefresh(onOutcome),
  });
};

/** Compares displayed values, as the service may round inverted prices. */
const isSameExit = (order: OneClickPosition, existing: Exit, requested: Exit): boolean => {
  const [a, b] = [toDisplayedExit(order, existing), toDisplayedExit(order, requested)];
  return (
    a.mode === b.mode && Number(a.value) === Number(b.value) && Number(a.quantity) === Number(b.quantity)
  );
};

/** By status of the exit's record: true if it was cancelled, false if it has closed its part. Pending exits are missing. */
const wasCancelledByStatus = new Map<unknown, boolean>([
  ['cancelled', true],
  ['triggered', false],
]);

/** Looks for a partial exit after a lost response. If it was triggered, it must not be sent again. */
const findSentPartExit = (order: OneClickPosition, requested: Exit, { since }: SentRequest) =>
  forkJoin([
    OneClickAPI.getOrder({ hm_order_id: order.hm_order_id }),
    OneClickAPI.tpslRecords(order.hm_order_id),
  ]).pipe(
    map(([latestOrder, { rows }]) => {
      /** An equal exit can have existed before the request. */
      const isOlder = ({ id }: Exit) =>
        rows.some((row) => toOptionalId(row.id) === id && toTimestamp(row.create_time) < since);
      if (
        latestOrder.partExits?.some(
          (existing) => isSameExit(order, existing, requested) && !isOlder(existing),
        )
      )
        return latestOrder;
      const records = rows.filter(
        (row) => toTimestamp(row.create_time) >= since && isSameExit(order, parsePartExit(row), requested),
      );
      // A triggered or pending exit counts as success. A cancelled one can be sent again.
      if (records.some(({ status }) => wasCancelledByStatus.get(status) !== true)) return latestOrder;
      return records.length ? new CancelledSince(latestOrder) : undefined;
    }),
  );

/** Sets a partial exit, by default for the current quantity. With an id, it replaces that exit. */
export const setPartExit = (
  order: OneClickPosition,
  exit: Exit,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  const { hm_order_id: orderId } = order;
  const tradedExit = toTradedExit(order, exit);
  const quantityToClose = tradedExit.quantity ?? openQuantityOf(order).abs().toFixed();
  return change<{ exit: Exit }, unknown>({
    lockKey: oneClickLockKey(orderId),
    kind: 'futures.partExit',
    choice: { exit: { ...tradedExit, quantity: quantityToClose } },
    precondition: expectOneClickUnchanged(order, {
      isSizeAcceptable: (latest) => !openQuantityOf(latest).abs().lessThan(quantityToClose),
      // The form sets a take-profit and a stop-loss one after the other.
      compared: (one) => ({ ...one, partExits: one.partExits?.filter(({ mode }) => mode === exit.mode) }),
    }),
    dedupeBy: ({ exit: requested }) => requested,
    steps: async ({ exit: requested }, { send }) => {
      const { id, quantity } = requested;
      if (quantity === 'NaN') throw unknownFigureError();
      // Small amounts of coin-margined pairs are rounded to 0 dollars, for which the exit would close everything.
      if (!Number(quantity)) throw tradeError('TRADE_NO_INVEST');
      const part = serializePartExit(requested);
      return send(
        (requestId) =>
          id
            ? OneClickAPI.editPartExit(orderId, { ...part, id }, requestId)
            : OneClickAPI.addPartExit(orderId, part, requestId),
        id
          ? findAppliedChange(orderId, ({ partExits = [] }) =>
              partExits.some((existing) => existing.id === id && isSameExit(order, existing, requested)),
            )
          : (sent) => findSentPartExit(order, requested, sent),
        { createsRecord: !id },
      );
    },
    onOutcome: withPositionRefresh(onOutcome),
  });
};

export const removePartExit = (
  { hm_order_id }: Pick<OneClickPosition, 'hm_order_id'>,
  id: string,
  onOutcome: (outcome: ChangeOutcome<void>) => void = reportOutcome(),
): Promise<ChangeOutcome<void>> =>
  change({
    lockKey: oneClickLockKey(hm_order_id),
    kind: 'futures.cancelPartExit',
    choice: id,
    precondition: noPrecondition('removes the exit, whatever its price'),
    steps: (exitId, tools) =>
      cancelPending(tools, {
        request: (requestId) => OneClickAPI.cancelPartExit(hm_order_id, exitId, requestId),
        isCalledOff: () =>
          OneClickAPI.tpslRecords(hm_order_id).pipe(
            map(({ rows }) =>
              wasCancelledByStatus.get(rows.find((exit) => toOptionalId(exit.id) === exitId)?.status),
            ),
          ),
      }),
    onOutcome: withPositionRefresh(onOutcome),
  });
