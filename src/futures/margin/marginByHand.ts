import { of } from 'rxjs';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from '../account/customAsset';
import { positionInWork } from '../account/livePosition';
import { transferFuturesMargin } from '../records/positionRecords';

/** What can be taken back: all beyond the open loss and what the leverage asks for. NaN while one of them isn't known. */
export const spareMargin = (
  position: Pick<FuturesPosition, 'isolatedMargin' | 'unrealizedPnl' | 'positionValue' | 'leverage'>,
): SafeDecimal => {
  const { isolatedMargin, unrealizedPnl, positionValue, leverage } = position;
  if (!positionValue || !Number(leverage)) return new SafeDecimal(Number.NaN);
  const needed = new SafeDecimal(positionValue).abs().div(leverage ?? 1);
  const loss = SafeDecimal.min(0, unrealizedPnl ?? Number.NaN);
  return SafeDecimal.max(0, new SafeDecimal(isolatedMargin ?? Number.NaN).plus(loss).minus(needed));
};

/** Moves margin under an isolated position, or back out. */
export const moveMarginByHand = (
  { id, coin }: { id: string; coin: string },
  amount: string,
  isAdding: boolean,
  tell: (end: End) => void = tellEnd(),
): Promise<End> =>
  change({
    thing: positionInWork(id),
    what: 'margin',
    choice: { position_id: id, coin, amount, direction: isAdding ? 'in' : 'out' },
    steps: (request, { send }) =>
      send(
        (once) => transferFuturesMargin(request, once),
        // Nothing tells what became of one. The next try has the same id, which never moves money twice.
        () => of(undefined),
      ),
    tell,
  });
