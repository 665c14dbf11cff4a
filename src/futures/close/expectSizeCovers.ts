import { mustStayTrue } from '@/change/createChangeDefiner';
import { definePositionChange } from '@/futures/account/livePosition';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { closeOrderRequest } from './closeOrderRequest';

/**
 * Precondition of orders that close `quantity` of a position: it still has the same direction, and at least this quantity is open.
 * Other changes, such as of the margin, can't prevent closing.
 */
export const expectSizeCovers = definePositionChange({
  ifUnchanged: (position, quantity: string) => ({
    direction: closeOrderRequest(position).side,
    size: mustStayTrue(!new SafeDecimal(position.positionQuantity).abs().lessThan(quantity)),
  }),
  // Only returns the precondition: a position can be closed by one order or by several, which the callers send.
  run: ({ precondition }, _quantity: string) => precondition,
});
