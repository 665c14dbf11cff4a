import { forkJoin, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { edits, reliesOnNothing } from '@/change/basis';
import { CancelledSince, change } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { sizeUnknown } from '@/futures/account/livePosition';
import { heldBy, isHistoryOrder } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { findOnce, followed, oneClickLockKey } from '@/futures/oneClick/oneClickLockKey';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { idOf, timeOf } from '@/network/answer/fields';
import { cancelPending } from '@/order/submit/cancelPending';
import { orderGoneError } from '@/order/submit/orderGoneError';
import type { Exit, ExitMode } from './exit';
import { keptExits, keptPart, readPart } from './keptExits';
import { shownExit, tradedExit } from './shownExits';

// Exits of one-click positions: one of each mode for the whole position, and any number of partial ones.

const byMode = (exits: readonly Exit[] = []): Partial<Record<ExitMode, Exit>> => ({
  tp: exits.find(({ mode }) => mode === 'tp'),
  sl: exits.find(({ mode }) => mode === 'sl'),
});

/**
 * Sets the take-profit and stop-loss of a whole position. A mode that isn't given stays as it is, and an empty exit is removed.
 * `order.exits` are those that the form displayed.
 */
export const setOneClick = (
  order: OneClickPosition,
  exits: readonly Exit[],
  tell: (end: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  const { hm_order_id: orderId } = order;
  const changed = exits.map((exit) => tradedExit(order, exit));
  /** The latest record. */
  let now = order;
  return change({
    lockKey: oneClickLockKey(orderId),
    what: 'futures.exitsOneClick',
    choice: byMode([...changed, ...(order.exits ?? [])]),
    basis: edits({
      seen: byMode(order.exits),
      load: () =>
        OneClickAPI.getOrder(order).pipe(
          map((latest) => {
            // An ended position needs no stop-loss, so none is reported as missing.
            if (isHistoryOrder(latest))
              throw { code: 'ONE_CLICK_ENDED', message: $st('one_click_ended'), cause: orderGoneError() };
            now = latest;
            return byMode(latest.exits ?? order.exits);
          }),
        ),
    }),
    dedupeBy: () => changed,
    steps: async ({ tp, sl }, { send }) => {
      // The server replaces both at once.
      if (!tp || !sl) throw { code: 'FIGURE_UNKNOWN', message: $st('error_code_FIGURE_UNKNOWN') };
      const tpsl = [tp, sl];
      const held = heldBy(now).abs();
      return send(
        (once) => OneClickAPI.editTPSL({ orderId, tpsl }, once),
        findOnce(
          orderId,
          (latest) =>
            latest.exits !== undefined &&
            keptExits(latest.exits) === keptExits(tpsl) &&
            // An exit that was triggered is gone as well, but has closed something.
            !heldBy(latest).abs().lessThan(held),
        ),
      );
    },
    tell: followed(tell),
  });
};

/** Compares displayed values, as the service may round inverted prices. */
const isSame = (order: OneClickPosition, known: Exit, chosen: Exit): boolean => {
  const [one, other] = [shownExit(order, known), shownExit(order, chosen)];
  return (
    one.mode === other.mode &&
    Number(one.value) === Number(other.value) &&
    Number(one.quantity) === Number(other.quantity)
  );
};

/** By status of the exit's record: true if it was cancelled, false if it has closed its part. */
const ends = new Map<unknown, boolean>([
  ['cancelled', true],
  ['triggered', false],
]);

/** Looks for a partial exit after a lost response. If it was triggered, it must not be sent again. */
const findPart = (order: OneClickPosition, chosen: Exit, { since }: SentRequest) =>
  forkJoin([
    OneClickAPI.getOrder({ hm_order_id: order.hm_order_id }),
    OneClickAPI.tpslRecords(order.hm_order_id),
  ]).pipe(
    map(([now, { rows }]) => {
      /** An equal exit can have existed before the request. */
      const isOlder = ({ id }: Exit) =>
        rows.some((row) => idOf(row.id) === id && timeOf(row.create_time) < since);
      if (now.partExits?.some((known) => isSame(order, known, chosen) && !isOlder(known))) return now;
      const ended = rows.filter(
        (row) => timeOf(row.create_time) >= since && isSame(order, readPart(row), chosen),
      );
      if (ended.some(({ status }) => ends.get(status) === false)) return now;
      return ended.length ? new CancelledSince(now) : undefined;
    }),
  );

/** Sets a partial exit, by default for the current quantity. With an id, it replaces that exit. */
export const setPart = (
  order: OneClickPosition,
  exit: Exit,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  const { hm_order_id: orderId } = order;
  const traded = tradedExit(order, exit);
  const partOf = ({ partExits }: OneClickPosition) => partExits?.find(({ id }) => id === traded.id);
  return change<{ exit: Exit }, unknown>({
    lockKey: oneClickLockKey(orderId),
    what: 'futures.partExit',
    choice: { exit: { ...traded, quantity: traded.quantity ?? heldBy(order).abs().toFixed() } },
    basis: traded.id
      ? edits<{ exit?: Exit }>({
          seen: { exit: partOf(order) },
          load: () =>
            OneClickAPI.getOrder(order).pipe(
              map((now) => {
                const part = partOf(now);
                // If it was triggered, it has closed its part: a new one would close as much again.
                if (!part) throw orderGoneError();
                return { exit: part };
              }),
            ),
        })
      : reliesOnNothing('adds an exit for the displayed quantity'),
    dedupeBy: ({ exit: chosen }) => chosen,
    steps: async ({ exit: chosen }, { send }) => {
      const { id, quantity } = chosen;
      if (quantity === 'NaN') throw sizeUnknown();
      const part = keptPart(chosen);
      return send(
        (once) =>
          id
            ? OneClickAPI.editPartExit(orderId, { ...part, id }, once)
            : OneClickAPI.addPartExit(orderId, part, once),
        id
          ? findOnce(orderId, ({ partExits = [] }) =>
              partExits.some((known) => known.id === id && isSame(order, known, chosen)),
            )
          : (sent) => findPart(order, chosen, sent),
        { createsRecord: !id },
      );
    },
    tell: followed(tell),
  });
};

export const cancelPart = (
  { hm_order_id }: OneClickPosition,
  id: string,
  tell: (end: ChangeOutcome<void>) => void = reportOutcome(),
): Promise<ChangeOutcome<void>> =>
  change({
    lockKey: oneClickLockKey(hm_order_id),
    what: 'futures.cancelPartExit',
    choice: id,
    basis: reliesOnNothing('removes the exit, whatever its price'),
    steps: (exitId, tools) =>
      cancelPending(tools, {
        request: (once) => OneClickAPI.cancelPartExit(hm_order_id, exitId, once),
        isCalledOff: () =>
          OneClickAPI.tpslRecords(hm_order_id).pipe(
            map(({ rows }) => ends.get(rows.find((exit) => idOf(exit.id) === exitId)?.status)),
          ),
      }),
    tell: followed(tell),
  });
