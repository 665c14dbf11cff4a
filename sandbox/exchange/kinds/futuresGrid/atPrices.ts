import { Refusal } from '../../../account/Refusal';
import type { Item } from '../../../market/wire';
import type { Desk } from '../../bots/bot';
import { InsufficientFundsError } from '../../ledger';
import { readMoney } from '../../money';

type Way = 'in' | 'out';

/** Keeps additions and reductions until the price gets to them: one of each at a time. */
export const createAtPrices = (desk: Desk, fail: (reason: string, body: Item) => void) => {
  const waiting = new Map<Way, { entry: Item; stop: () => void }>();
  const cancel = (way: Way) => {
    waiting.get(way)?.stop();
    return waiting.delete(way);
  };
  const entriesOf = (way: Way) => [...waiting].filter(([name]) => name === way).map(([, { entry }]) => entry);
  return {
    cancel,
    /** Waits with a change until its price is there. A change that waited for the same before is called off. */
    wait: (way: Way, body: Item, act: () => void) => {
      const price = readMoney(body.condition);
      if (!price) throw new Refusal(-3003, 'no price to wait for');
      const { client_order_id: _id, ...entry } = body;
      const usual = price > desk.price() ? '1' : '-1';
      const direction = String(entry.condition_direction || usual);
      const reach = () => {
        waiting.delete(way);
        try {
          act();
        } catch (error) {
          if (!(error instanceof Refusal) && !(error instanceof InsufficientFundsError)) throw error;
          fail(error.message, entry);
        }
        desk.changed();
      };
      cancel(way);
      const stop = desk.atPrice(direction === '-1' ? 'below' : 'above', price, reach);
      waiting.set(way, { entry: { ...entry, condition_direction: direction }, stop });
    },
    record: () => ({ invest_in_triggers: entriesOf('in'), invest_out_triggers: entriesOf('out') }),
  };
};
