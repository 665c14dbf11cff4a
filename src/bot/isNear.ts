import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isPositive } from './isPositive';

/** How far a price may have moved since its user has read what hangs on it. */
const slack = 0.01;

/** Whether a price is still about the one that was seen. Where none was seen, nothing hangs on it. */
export const isNear = (now: Numeric | undefined, seen: Numeric | undefined): boolean =>
  !isPositive(seen) ||
  (isPositive(now) &&
    new SafeDecimal(now).minus(seen).abs().lessThanOrEqualTo(new SafeDecimal(seen).times(slack)));
