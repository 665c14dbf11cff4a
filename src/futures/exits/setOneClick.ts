import { forkJoin, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { basisNotDeclared } from '@/change/basis';
import { CancelledSince, change } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { sizeUnknown } from '@/futures/account/livePosition';
import { heldBy, isHistoryOrder } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { findOnce, followed, oneClickLockKey, readOneClick } from '@/futures/oneClick/oneClickLockKey';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { idOf, timeOf } from '@/network/answer/fields';
import { cancelPending } from '@/order/submit/cancelPending';
import { orderGone } from '@/order/submit/orderGone';
import type { Exit, ExitMode } from './exit';
import { keptExits, keptPart, readPart } from './keptExits';
import { shownExit, tradedExit } from './shownExits';

// Exits of one-click positions: one of each mode for the whole, and any number for parts.

/** Sets what closes a whole position. A mode that isn't given stays as it is, and an empty exit is taken away. */
export const setOneClick = (
  order: OneClickPosition,
  exits: readonly Exit[],
  tell: (end: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  const { hm_order_id: orderId } = order;
  return change({
    lockKey: oneClickLockKey(orderId),
    what: 'futures.exitsOneClick',
    choice: exits.map((exit) => tradedExit(order, exit)),
    basis: basisNotDeclared,
    steps: async (chosen, { send }) => {
      const now = await readOneClick(orderId);
      // What is gone needs no stop: none is told as missing, nor as still holding.
      if (isHistoryOrder(now))
        throw { code: 'ONE_CLICK_ENDED', message: $st('one_click_ended'), cause: orderGone() };
      const known = now.exits ?? order.exits ?? [];
      /** The server replaces both at once: what isn't sent along is gone. */
      const exitOf = (wanted: ExitMode): Exit => {
        const exit = [...chosen, ...known].find(({ mode }) => mode === wanted);
        if (!exit) throw { code: 'FIGURE_UNKNOWN', message: $st('error_code_FIGURE_UNKNOWN') };
        return exit;
      };
      const tpsl = [exitOf('tp'), exitOf('sl')];
      return send(
        (once) => OneClickAPI.editTPSL({ orderId, tpsl }, once),
        findOnce(
          orderId,
          (latest) =>
            latest.exits !== undefined &&
            keptExits(latest.exits) === keptExits(tpsl) &&
            // One that has fired is gone as well, but has closed something.
            !heldBy(latest).abs().lessThan(heldBy(now).abs()),
        ),
      );
    },
    tell: followed(tell),
  });
};

/** As users see them: the service may cut a price that was turned over. */
const isSame = (order: OneClickPosition, known: Exit, chosen: Exit): boolean => {
  const [one, other] = [shownExit(order, known), shownExit(order, chosen)];
  return (
    one.mode === other.mode &&
    Number(one.value) === Number(other.value) &&
    Number(one.quantity) === Number(other.quantity)
  );
};

/** By the state of its record: whether an exit was called off, or has closed its part. */
const ends = new Map<unknown, boolean>([
  ['cancelled', true],
  ['triggered', false],
]);

/** What came of a part's exit whose answer was lost. One that has fired must not close as much again. */
const findPart = (order: OneClickPosition, chosen: Exit, { since }: SentRequest) =>
  forkJoin([
    OneClickAPI.getOrder({ hm_order_id: order.hm_order_id }),
    OneClickAPI.tpslRecords(order.hm_order_id),
  ]).pipe(
    map(([now, { rows }]) => {
      /** An equal one can have stood there before. */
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

/** Sets what closes a part of a position, or all that is held now; with an id, in the place of that one. */
export const setPart = (
  order: OneClickPosition,
  exit: Exit,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  const { hm_order_id: orderId } = order;
  const traded = tradedExit(order, exit);
  return change({
    lockKey: oneClickLockKey(orderId),
    what: 'futures.partExit',
    choice: { ...traded, quantity: traded.quantity ?? heldBy(order).abs().toFixed() },
    basis: basisNotDeclared,
    steps: async (chosen, { send }) => {
      const { id, quantity } = chosen;
      if (quantity === 'NaN') throw sizeUnknown();
      // One that has fired has closed its part: a new one in its place would close as much again.
      if (id && !(await readOneClick(orderId)).partExits?.some((part) => part.id === id)) throw orderGone();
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
    basis: basisNotDeclared,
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
