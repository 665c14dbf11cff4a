import { map, type Observable } from 'rxjs';
import { OutdatedError } from '@/change/checks';
import { requireLivePrice } from '@/change/requireLivePrice';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import type { TriggerType } from '@/order/triggerTerms';
import type { StopLimitChoice } from './orderChecks';

/**
 * Remembers whether the user has seen that the price must rise or fall to reach the trigger of an order, and rejects the order if
 * that has changed. The exchange derives the direction from the price when the order arrives: if the price has fallen below the
 * trigger of a stop-loss by then, the order would wait for a rise.
 *
 * `displayedPrice` is the price of the form, for orders without a confirmation.
 */
export const createDirectionGuard = (
  { symbol: { base, quote }, trigger }: Pick<StopLimitChoice, 'symbol' | 'trigger'>,
  displayedPrice?: number,
) => {
  const directionAt = (price: number): TriggerType =>
    Number(trigger) >= price ? 'GREATER_EQUAL' : 'LESS_EQUAL';
  let seenDirection = displayedPrice ? directionAt(displayedPrice) : undefined;
  return {
    /** Undefined if unknown. */
    seenDirection: () => seenDirection,
    /** Throws if the current direction isn't the seen one, or the price can't be loaded. */
    check: (): Observable<void> =>
      requireLivePrice(queryCurrentPrice(base, quote)).pipe(
        map((latest) => {
          const direction = directionAt(latest);
          // Without a seen direction, the confirmation shows this one.
          seenDirection ??= direction;
          if (direction !== seenDirection) throw new OutdatedError();
        }),
      ),
  };
};
