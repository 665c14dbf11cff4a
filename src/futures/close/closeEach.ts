import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { positionLockKey } from '@/futures/account/livePosition';
import { findFuturesOrder } from '@/futures/open/manual/findFuturesOrder';
import { postTwapOrderApi } from '@/futures/open/manual/postOrder';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { unknownFigureError } from '@/futures/unknownFigureError';
import { minute } from '@/network/clock/spans';
import { withTimeout } from '@/network/withTimeout';
import { sendOrder } from '@/order/submit/sendOrder';
import { closeOrderRequest, type PositionToClose } from './closeOrderRequest';

export interface ClosedPositions<Position> {
  successPositions: Position[];
  errorPositions: Position[];
  /** Outcome unknown: they may still be closing. */
  openPositions: Position[];
}

/** Closes positions in parallel, and returns the state at the time limit. Requests that were sent continue. */
export const closeEach = async <Position>(
  positions: readonly Position[],
  close: (position: Position) => Promise<ChangeOutcome>,
  timeoutMs = minute,
): Promise<ClosedPositions<Position>> => {
  const outcomes = new Map<Position, ChangeOutcome['status']>();
  const closing = positions.map(async (position) => {
    outcomes.set(position, (await close(position)).status);
  });
  // After the time limit, the outcomes so far are returned.
  await withTimeout(Promise.all(closing), timeoutMs).catch(() => {});
  const positionsWith = (outcomeStatus: ChangeOutcome['status']) =>
    positions.filter((position) => outcomes.get(position) === outcomeStatus);
  const [successPositions, errorPositions] = [positionsWith('accepted'), positionsWith('rejected')];
  const finished = new Set([...successPositions, ...errorPositions]);
  return {
    successPositions,
    errorPositions,
    openPositions: positions.filter((position) => !finished.has(position)),
  };
};

const closePosition = (position: PositionToClose): Promise<ChangeOutcome<CreatedOrder>> =>
  change({
    lockKey: positionLockKey(position.position_id),
    kind: 'futures.close',
    choice: closeOrderRequest(position),
    precondition: noPrecondition('`closeAll` has just compared all positions'),
    steps: (request, tools) => {
      if (!(Number(request.qty) > 0)) throw unknownFigureError();
      return sendOrder(tools, {
        lockKey: positionLockKey(position.position_id),
        // Positions can be larger than the limit for market orders, so the exchange closes them in slices.
        request: (requestId) => postTwapOrderApi(request, requestId),
        look: (sent) => findFuturesOrder(sent, request),
      });
    },
    // The caller reports the outcomes of all positions together.
    onOutcome: () => {},
  });

/** Closes positions that were opened manually, for `closeAll` in `screens/close`, which checks them and reports the outcomes. */
export const FutureOrdersCloseAllPositions = <Position extends PositionToClose>(
  positions: readonly Position[],
  timeoutMs?: number,
): Promise<ClosedPositions<Position>> => closeEach(positions, closePosition, timeoutMs);
