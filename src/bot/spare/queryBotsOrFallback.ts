import { type Observable, of } from 'rxjs';
import { shouldCheckStrategyOrder } from '@/market/spare/outsideMarkets';
import { queryForUser } from '@/network/request/requests';

/** Requests data about the user's bots on a market, like `queryForUser`. For markets without bots, emits `fallback` at once. */
export const queryBotsOrFallback = <Value>(
  request: () => Observable<Value>,
  fallback: Value,
  exchange?: string,
): Observable<Value> => (shouldCheckStrategyOrder(exchange) ? queryForUser(request, fallback) : of(fallback));
