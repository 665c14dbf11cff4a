// Simulates changes of a futures grid that wait for a price.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { InsufficientFundsError } from '../../ledger';
import { parseMoney } from '../../money';

/** Whether a change adds to the investment or reduces it. */
type ChangeType = 'in' | 'out';

/**
 * Delays additions and reductions until the price reaches a condition: at most one of each. `fail` is called if a change is
 * rejected at that time.
 */
export const createPendingChanges = (desk: TradingDesk, fail: (reason: string, body: JsonObject) => void) => {
  const pendingChanges = new Map<ChangeType, { entry: JsonObject; stop: () => void }>();
  const cancel = (changeType: ChangeType) => {
    pendingChanges.get(changeType)?.stop();
    return pendingChanges.delete(changeType);
  };
  const entriesOf = (changeType: ChangeType) =>
    [...pendingChanges].filter(([name]) => name === changeType).map(([, { entry }]) => entry);
  return {
    cancel,
    /** Executes a change when the price reaches `body.condition`. Replaces a pending one of the same type. */
    wait: (changeType: ChangeType, body: JsonObject, act: () => void) => {
      const price = parseMoney(body.condition);
      if (!price) throw new RejectedRequestError(-3003, 'no price to wait for');
      // The records of pending changes repeat the request, but not its id.
      const { client_order_id: _id, ...entry } = body;
      // "1" waits for a rise to the price, "-1" for a fall.
      const defaultDirection = price > desk.price() ? '1' : '-1';
      const priceDirection = String(entry.condition_direction || defaultDirection);
      const executeChange = () => {
        pendingChanges.delete(changeType);
        try {
          act();
        } catch (error) {
          if (!(error instanceof RejectedRequestError) && !(error instanceof InsufficientFundsError))
            throw error;
          fail(error.message, entry);
        }
        // The exchange only sends the changed record by itself after requests, not after a price change.
        desk.changed();
      };
      cancel(changeType);
      const stop = desk.atPrice(priceDirection === '-1' ? 'below' : 'above', price, executeChange);
      pendingChanges.set(changeType, { entry: { ...entry, condition_direction: priceDirection }, stop });
    },
    record: () => ({ invest_in_triggers: entriesOf('in'), invest_out_triggers: entriesOf('out') }),
  };
};
