/*
 * Moves margin into or out of one isolated position, and works out how much could be withdrawn. A
 * move runs as a change under the position's lock key: it sends the transfer and has the
 * position's margin at hand as the figure to compare, so that a lost answer can still be settled.
 */
import { map } from 'rxjs';
import { reliesOnNothing } from '@/change/basis';
import { change } from '@/change/change';
import { sendAndCompareValue } from '@/change/recovery/sendAndCompareValue';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { type FuturesPosition, toCustomAsset } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import { positionLockKey } from '@/futures/account/livePosition';
import { askFutures } from '@/futures/requests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { transferFuturesMargin } from './transferFuturesMargin';

/** Margin that can be withdrawn: everything beyond the unrealized loss and the initial margin. NaN while a value is unknown. */
export const spareMargin = (
  position: Pick<FuturesPosition, 'isolatedMargin' | 'unrealizedPnl' | 'positionValue' | 'leverage'>,
): SafeDecimal => {
  const { isolatedMargin, unrealizedPnl, positionValue, leverage } = position;
  // Leverage that is 0 or missing counts as unknown, so the division below gets a nonzero divisor.
  if (!positionValue || !Number(leverage)) return new SafeDecimal(Number.NaN);
  const needed = new SafeDecimal(positionValue).abs().div(leverage ?? 1);
  // Only a loss counts; a profit adds nothing. Margin 100, value 500 at leverage 10 and a PnL of
  // -20 leave 100 - 20 - 50 = 30.
  const loss = SafeDecimal.min(0, unrealizedPnl ?? Number.NaN);
  return SafeDecimal.max(0, new SafeDecimal(isolatedMargin ?? Number.NaN).plus(loss).minus(needed));
};

const marginOf = (position?: Pick<FuturesPosition, 'isolatedMargin'>) =>
  new SafeDecimal(position?.isolatedMargin ?? Number.NaN);

interface Isolated {
  id: string;
  coin: string;
}

/** Identifies a repeated request. */
export const marginWishByHand = ({ id, coin }: Isolated, amount: string, isAdding: boolean) => ({
  position_id: id,
  coin,
  amount,
  direction: isAdding ? ('in' as const) : ('out' as const),
});

/** Adds margin to an isolated position, or withdraws it. */
export const moveMarginByHand = (
  { id, coin }: Isolated,
  amount: string,
  isAdding: boolean,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> =>
  change({
    lockKey: positionLockKey(id),
    what: 'futures.margin',
    choice: marginWishByHand({ id, coin }, amount, isAdding),
    basis: reliesOnNothing('moves the typed amount'),
    steps: (request, tools) =>
      sendAndCompareValue(tools, {
        lockKey: positionLockKey(id),
        // Asks the server, since the assets kept in the app may predate the transfer. A position
        // absent from the reply gives NaN, not 0.
        read: () =>
          askFutures('/account').pipe(map((reply) => marginOf(toCustomAsset(reply).positionIdMap[id]))),
        figureOf: (margin) => margin,
        shown: marginOf(customAssets.read()?.positionIdMap[id]),
        // The transfer stores its `client_id` under `once`, so a retry with the same `once` sends
        // the same id.
        request: (once) => transferFuturesMargin(request, once),
      }),
    tell,
  });
