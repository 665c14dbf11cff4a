import { forkJoin, map } from 'rxjs';
import { CancelledSince, change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { mustStayTrue } from '@/change/createChangeDefiner';
import { noPrecondition } from '@/change/precondition';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { defineOneClickChange } from '@/futures/oneClick/defineOneClickChange';
import { openQuantityOf } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { findAppliedChange, oneClickLockKey, withPositionRefresh } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { unknownFigureError } from '@/futures/unknownFigureError';
import { toOptionalId, toTimestamp } from '@/network/answer/fields';
import { tradeError } from '@/order/errors/tradeErrors';
import { cancelPending } from '@/order/submit/cancelPending';
import { toDisplayedExit, toTradedExit } from './displayedExits';
import type { Exit } from './exit';
import { parsePartExit, serializePartExit } from './serializeExits';

// Partial exits close a part of a one-click position. A position can have several.

/** Compares displayed values, as the service may round inverted prices. */
const isSameExit = (order: OneClickOrder, existing: Exit, requested: Exit): boolean => {
  const [a, b] = [toDisplayedExit(order, existing), toDisplayedExit(order, requested)];
  return (
    a.mode === b.mode && Number(a.value) === Number(b.value) && Number(a.quantity) === Number(b.quantity)
  );
};

/** Looks for a partial exit after a lost response. If it was triggered, it must not be sent again. */
const findSentPartExit = (hm_order_id: string, requested: Exit, { since }: SentRequest) =>
  forkJoin([OneClickAPI.getOrder({ hm_order_id }), OneClickAPI.tpslRecords(hm_order_id)]).pipe(
    map(([latestOrder, { rows }]) => {
      /** An equal exit can have existed before the request. */
      const isOlder = ({ id }: Exit) =>
        rows.some((row) => toOptionalId(row.id) === id && toTimestamp(row.create_time) < since);
      const isRequested = (existing: Exit) => isSameExit(latestOrder, existing, requested);
      if (latestOrder.partExits?.some((existing) => isRequested(existing) && !isOlder(existing)))
        return latestOrder;
      const records = rows.filter(
        (row) => toTimestamp(row.create_time) >= since && isRequested(parsePartExit(row)),
      );
      // A triggered or pending exit counts as success. A cancelled one can be sent again.
      if (records.some(({ status }) => status !== 'cancelled')) return latestOrder;
      return records.length ? new CancelledSince(latestOrder) : undefined;
    }),
  );

const sendPartExit = defineOneClickChange({
  ifUnchanged: (order, { id, mode, quantity = 'NaN' }: Exit) => {
    // An exit with an id changes an existing one, which must still be as displayed.
    const replaced = id && order.partExits?.find((exit) => exit.id === id);
    // False for unknown quantities: the server checks them.
    const isPositionTooSmall = openQuantityOf(order).abs().lessThan(quantity);
    return {
      ...(mode === 'sl' ? { stopLoss: replaced } : { takeProfit: replaced }),
      size: mustStayTrue(!isPositionTooSmall),
    };
  },
  run: (
    { hm_order_id: orderId, seen, precondition },
    exit: Exit,
    onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
  ): Promise<ChangeOutcome> =>
    change<Exit, unknown>({
      lockKey: oneClickLockKey(orderId),
      kind: 'futures.partExit',
      choice: exit,
      precondition,
      steps: async (requested, { send }) => {
        const { id, quantity } = requested;
        if (quantity === 'NaN') throw unknownFigureError();
        // Small amounts of coin-margined pairs are rounded to 0 dollars, for which the exit would close everything.
        if (!Number(quantity)) throw tradeError('TRADE_NO_INVEST');
        // The precondition only rejects changes since the form opened. The position can have been too small before.
        const wasPositionTooSmall = !seen.size.isMet;
        if (wasPositionTooSmall) throw new OutdatedError();
        const part = serializePartExit(requested);
        return send(
          (requestId) =>
            id
              ? OneClickAPI.editPartExit(orderId, { ...part, id }, requestId)
              : OneClickAPI.addPartExit(orderId, part, requestId),
          id
            ? findAppliedChange(orderId, (latest) =>
                (latest.partExits ?? []).some(
                  (existing) => existing.id === id && isSameExit(latest, existing, requested),
                ),
              )
            : (sent) => findSentPartExit(orderId, requested, sent),
          { createsRecord: !id },
        );
      },
      onOutcome: withPositionRefresh(onOutcome),
    }),
});

/** Sets a partial exit, by default for the displayed quantity. With an id, it replaces that exit. */
export const setPartExit = (
  order: OneClickOrder,
  exit: Exit,
  onOutcome?: (outcome: ChangeOutcome) => void,
): Promise<ChangeOutcome> => {
  const tradedExit = toTradedExit(order, exit);
  const { quantity = openQuantityOf(order).abs().toFixed() } = tradedExit;
  return sendPartExit(order, { ...tradedExit, quantity }, onOutcome);
};

export const removePartExit = (
  { hm_order_id }: Pick<OneClickOrder, 'hm_order_id'>,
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
        wasCancelled: () =>
          OneClickAPI.tpslRecords(hm_order_id).pipe(
            map(({ rows }) => {
              const status = rows.find((exit) => toOptionalId(exit.id) === exitId)?.status;
              if (status === 'cancelled') return true;
              if (status === 'triggered') return false;
              // The exit is still pending.
              return undefined;
            }),
          ),
      }),
    onOutcome: withPositionRefresh(onOutcome),
  });
