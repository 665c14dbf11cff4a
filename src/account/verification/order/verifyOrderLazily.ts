import { from, switchMap } from 'rxjs';
import type { CreateOrderVerify } from './verifyHeldOrder';

/**
 * Lets the user verify an order that the server rejected without verification. Loads `verifyOrder` and its sheets on demand, for
 * code that rarely needs them.
 */
export const verifyOrderLazily: CreateOrderVerify = (...order) =>
  from(import('./verifyOrder')).pipe(switchMap(({ verifyOrder }) => verifyOrder(...order)));
