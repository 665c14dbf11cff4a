import { map } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { sendAndCompareValue } from '@/change/recovery/sendAndCompareValue';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { type FuturesPosition, toCustomAsset } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import { positionLockKey } from '@/futures/account/livePosition';
import { queryFutures } from '@/futures/requests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { transferFuturesMargin } from './transferFuturesMargin';

/** Margin that can be withdrawn: everything beyond the unrealized loss and the initial margin. NaN while a value is unknown. */
export const withdrawableMargin = (
  position: Pick<FuturesPosition, 'isolatedMargin' | 'unrealizedPnl' | 'positionValue' | 'leverage'>,
): SafeDecimal => {
  const { isolatedMargin, unrealizedPnl, positionValue, leverage } = position;
  if (!positionValue || !Number(leverage)) return new SafeDecimal(Number.NaN);
  const initialMargin = new SafeDecimal(positionValue).abs().div(leverage ?? 1);
  const loss = SafeDecimal.min(0, unrealizedPnl ?? Number.NaN);
  return SafeDecimal.max(0, new SafeDecimal(isolatedMargin ?? Number.NaN).plus(loss).minus(initialMargin));
};

const marginOf = (position?: Pick<FuturesPosition, 'isolatedMargin'>) =>
  new SafeDecimal(position?.isolatedMargin ?? Number.NaN);

interface IsolatedPosition {
  id: string;
  coin: string;
}

/** Identifies a repeated request. */
export const manualMarginDedupeKey = ({ id, coin }: IsolatedPosition, amount: string, isAdding: boolean) => ({
  position_id: id,
  coin,
  amount,
  direction: isAdding ? ('in' as const) : ('out' as const),
});

/** Adds margin to an isolated position, or withdraws it. */
export const moveManualMargin = (
  { id, coin }: IsolatedPosition,
  amount: string,
  isAdding: boolean,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> =>
  change({
    lockKey: positionLockKey(id),
    kind: 'futures.margin',
    choice: manualMarginDedupeKey({ id, coin }, amount, isAdding),
    precondition: noPrecondition('moves the typed amount'),
    steps: (request, tools) =>
      sendAndCompareValue(tools, {
        lockKey: positionLockKey(id),
        read: () =>
          queryFutures('/account').pipe(
            map((response) => marginOf(toCustomAsset(response).positionIdMap[id])),
          ),
        figureOf: (margin) => margin,
        shown: marginOf(customAssets.read()?.positionIdMap[id]),
        request: (requestId) => transferFuturesMargin(request, requestId),
      }),
    onOutcome,
  });
