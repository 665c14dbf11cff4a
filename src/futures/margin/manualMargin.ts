import { map } from 'rxjs';
import { change } from '@/change/change';
import { sendAndCompareValue } from '@/change/recovery/sendAndCompareValue';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { type FuturesPosition } from '@/futures/account/customAsset';
import { definePositionChange, positionLockKey } from '@/futures/account/livePosition';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { queryFutures } from '@/futures/requests';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { type MarginDirection, transferFuturesMargin } from './transferFuturesMargin';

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

/** NaN if the position is closed. */
const marginIn = (account: unknown, positionId: string) =>
  new SafeDecimal(orNaN(toCustomAsset(account).positionIdMap[positionId]?.isolatedMargin));

interface IsolatedPosition {
  id: string;
  /** Coin of the margin. */
  coin: string;
}

/** Fields of the transfer request, which also identify a retry. */
export const manualMarginDedupeKey = (
  { id, coin }: IsolatedPosition,
  amount: string,
  direction: MarginDirection,
) => ({ position_id: id, coin, amount, direction });

/** Adds margin to an isolated position, or withdraws it. `coin` is that of the margin. */
export const moveManualMargin = definePositionChange({
  ifUnchanged: (position, direction: MarginDirection) =>
    // If one of these values has changed since the user saw it, nothing is withdrawn. Margin can always be added: it lowers the risk.
    direction === 'out'
      ? { size: position.positionQuantity, margin: position.isolatedMargin, leverage: position.leverage }
      : undefined,
  run: (
    { position_id: id, seen, precondition },
    direction: MarginDirection,
    { amount, coin }: { amount: string; coin: string },
    onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
  ): Promise<ChangeOutcome> =>
    change({
      lockKey: positionLockKey(id),
      kind: 'futures.margin',
      choice: manualMarginDedupeKey({ id, coin }, amount, direction),
      precondition,
      // After a lost response, an unchanged margin proves that the request hasn't arrived.
      steps: (request, tools) =>
        sendAndCompareValue(tools, {
          lockKey: positionLockKey(id),
          // Not `fetchPosition`: after a timeout, it returns the last known margin, which would wrongly look unchanged.
          read: () => queryFutures('/account').pipe(map((account) => marginIn(account, id))),
          figureOf: (margin) => margin,
          // Deposits don't depend on the displayed margin, so `seen` is undefined for them.
          displayedValue: seen && new SafeDecimal(orNaN(seen.margin)),
          request: (requestId) => transferFuturesMargin(request, requestId),
        }),
      onOutcome,
    }),
});
