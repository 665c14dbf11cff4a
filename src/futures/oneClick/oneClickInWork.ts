import { firstValueFrom, map, type Observable } from 'rxjs';
import type { Tools } from '@/component/change/change';
import type { End } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withinTime } from '@/network/withinTime';
import { runStore } from '@/platform/runStore';
import type { Data } from '@/trade_api/orders/fields';
import { type OneClickPosition, transferOrderAPIToUI } from './OneClickPosition';
import { refreshActiveOrders } from './orderLists';
import { OneClickAPI } from './OneClickAPI';

/** Reads the positions anew, however a change of one has ended. */
export const followed =
  <Reply>(tell: (end: End<Reply>) => void) =>
  (end: End<Reply>) => {
    refreshActiveOrders();
    tell(end);
  };

/** What takes one change of a one-click position at a time. */
export const oneClickInWork = (id: string) => `oneClick/position/${id}`;

/** The order as the server has it now. */
export const readOneClick = async (hm_order_id: string): Promise<OneClickPosition> =>
  transferOrderAPIToUI(await firstValueFrom(OneClickAPI.getOrder({ hm_order_id })));

/** Milliseconds that a change waits for the newest record. */
const patience = 3000;

/**
 * The order just before it is changed: what is different afterwards tells of the change. The one on the screen can lack what
 * was changed last, here or on another device, and serves only where the server doesn't answer.
 */
const readBeforeChange = (shown: OneClickPosition): Promise<OneClickPosition> =>
  withinTime(readOneClick(shown.hm_order_id), patience).catch(() => shown);

/** The order, once something is true of it: for when an answer was lost. */
export const findOnce = (id: string, isDone: (order: OneClickPosition) => boolean) => () =>
  OneClickAPI.getOrder({ hm_order_id: id }).pipe(
    map((reply): Data | undefined => (isDone(transferOrderAPIToUI(reply)) ? reply : undefined)),
  );

/** The figure with which the last change began, behind the id of its request. */
const begunWith = 'oneClick/begunWith';
const figureBefore = (once: string): string | undefined => {
  const [id, figure] = runStore.get(begunWith)?.split(' ') ?? [];
  return id === once ? figure : undefined;
};

interface Compared {
  /** As it is shown. */
  order: OneClickPosition;
  /** What the change is seen by. */
  figureOf: (order: OneClickPosition) => SafeDecimal;
  isDone: (order: OneClickPosition, before: SafeDecimal) => boolean;
  request: (once: string) => Observable<Data>;
}

/**
 * A step of a change that only a figure of the order tells of. Where that began is kept with the request: an app that has been
 * started again would take a change that went through for the beginning, and send it once more.
 */
export const sendCompared = async (
  { send }: Pick<Tools, 'send'>,
  { order, figureOf, isDone, request }: Compared,
): Promise<Data> => {
  const before = figureOf(await readBeforeChange(order));
  const reply = await send(
    (once) => {
      if (figureBefore(once) === undefined) runStore.set(begunWith, `${once} ${before.toFixed()}`);
      return request(once);
    },
    ({ id }) =>
      findOnce(order.hm_order_id, (now) => isDone(now, new SafeDecimal(figureBefore(id) ?? before)))(),
  );
  runStore.remove(begunWith);
  return reply;
};

/** How far from the price a step at the market may trade, as a part of that; any price will do without it. */
export interface Market {
  slippage?: string;
}
