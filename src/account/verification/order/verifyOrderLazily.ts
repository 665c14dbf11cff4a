import { from, switchMap } from 'rxjs';
import type { CreateOrderVerify } from './createOrderWithVerify';

/** `verifyOrder` for code that rarely needs it: its sheets load on demand. */
export const verifyOrderLazily: CreateOrderVerify = (...order) =>
  from(import('./verifyOrder')).pipe(switchMap(({ verifyOrder }) => verifyOrder(...order)));
