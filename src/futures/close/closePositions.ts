import { change } from '@/component/change/change';
import type { End } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withinTime } from '@/network/withinTime';
import type { FuturesPosition } from '../account/customAsset';
import { type CreatedOrder, findFuturesOrder, postTwapOrderApi } from '../open/createFutureOrder';
import type { FutureOrderRequest } from '../open/verifyFuturesOrder';

/** What takes one change of a position at a time. */
export const positionInWork = (id: string) => `futures/position/${id}`;

type Held = Pick<FuturesPosition, 'position_id' | 'symbol' | 'positionQuantity'>;

/** Closes all of a position, whichever the position mode. */
export const closeRequest = ({ symbol, positionQuantity }: Held): FutureOrderRequest => {
  const quantity = new SafeDecimal(positionQuantity);
  const isLong = !quantity.isNegative();
  return {
    symbol,
    type: 'MARKET_QTY',
    side: isLong ? 'SELL' : 'BUY',
    position_side: isLong ? 'LONG' : 'SHORT',
    confirmed_sensitive: true,
    qty: quantity.abs().toFixed(),
  };
};

const closePosition = (position: Held): Promise<End<CreatedOrder>> =>
  change({
    thing: positionInWork(position.position_id),
    what: 'close',
    choice: closeRequest(position),
    steps: (request, { send }) =>
      send(
        (once) => postTwapOrderApi(request, once),
        (once) => findFuturesOrder(once, request.symbol),
      ),
    tell: () => {},
  });

export interface ClosedPositions<Position> {
  successPositions: Position[];
  errorPositions: Position[];
  /** Of these nobody knows yet: they may still be closing. */
  openPositions: Position[];
}

/** Closes positions side by side. After the time limit it tells how far it has come; what was sent goes through. */
export const FutureOrdersCloseAllPositions = async <Position extends Held>(
  positions: readonly Position[],
  timeoutMs = 60_000,
): Promise<ClosedPositions<Position>> => {
  const ends = new Map<Position, End['end']>();
  const closing = positions.map(async (position) => {
    ends.set(position, (await closePosition(position)).end);
  });
  await withinTime(Promise.all(closing), timeoutMs).catch(() => {});
  const endedAs = (wanted: End['end']) => positions.filter((position) => ends.get(position) === wanted);
  const [successPositions, errorPositions] = [endedAs('accepted'), endedAs('refused')];
  const told = new Set([...successPositions, ...errorPositions]);
  return {
    successPositions,
    errorPositions,
    openPositions: positions.filter((position) => !told.has(position)),
  };
};
