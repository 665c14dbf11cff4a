/*
 * Connects a leg and its book to a bot. `terms` works out what a request has to pay, and `start`
 * opens the leg and returns the handlers for its record, orders, lists and actions. These handlers
 * share the leg and the list of changes for as long as the bot exists. A transfer asks the leg
 * first, then moves the money, and only then lets the leg take it.
 */
import { Refusal } from '../../account/Refusal';
import type { Kind } from '../bot';
import type { Positions } from '../futures/positions';
import { textOf } from '../money';
import { pageOf } from '../pages';
import { endWhenLost, listsOf, moveMoney, readTransfer } from './futuresBook';
import { checkLeg, extraMarginOf, investmentOf, openLeg } from './futuresLeg';
import { tooMuch } from './shares';
import { entriesOf } from './stops';

const isRange = (name: string) => ['top', 'bottom', 'row'].includes(name);

/** A grid on the perpetual market: for rising prices, for falling ones, or for both. */
export const futuresGrid = (positions: Positions): Kind => ({
  type: 'future_grid_v4',
  terms: (request, pair, core) => ({
    least: checkLeg(request, pair, core),
    funds: [[pair.quote, investmentOf(request) + extraMarginOf(request)]],
  }),
  start: (desk, request) => {
    const leg = openLeg(positions, desk, request);
    const changes: object[] = [];
    const stopListening = endWhenLost(positions, desk, [leg.book]);
    const transfer = ({ type, amount }: ReturnType<typeof readTransfer>) => {
      if (!amount) throw tooMuch(0n);
      // If `moveMoney` throws, `take` is never called.
      const take = leg.expect(type, amount);
      const moved = moveMoney(positions, desk, type, amount);
      take();
      return moved;
    };
    return {
      record: leg.record,
      close: () => {
        stopListening();
        leg.close();
      },
      orders: leg.orders,
      extractable: leg.extractable,
      lists: {
        ...listsOf(desk, [leg.book], leg.spare),
        adjust_record_list: (query) => pageOf(changes.toReversed(), query),
      },
      actions: {
        transfer: (body) => transfer(readTransfer(body)),
        // The minus sign makes this a withdrawal. With nothing to extract, the amount is 0n and
        // `transfer` refuses it.
        take_profit: () => transfer({ type: 'profit', amount: -leg.extractable() }),
        trigger_price: (body) => {
          for (const entry of entriesOf(body)) leg.trigger(entry);
        },
        pause: leg.pause,
        resume: leg.resume,
        adjust_params: (body) => {
          if (body.type === 'invest_in_trigger') throw new Refusal(-1, 'this grid takes money at once only');
          // Empty values count as unchanged: `{ top: '1.2', row: '' }` leaves only `top`.
          const range = Object.entries(body).filter(([name, value]) => value && isRange(name));
          const [added, margin] = [investmentOf(body), extraMarginOf(body)];
          const take = leg.expect('investment', added, Object.fromEntries(range));
          // Investment and margin move as one sum, so 500 and 50 move 550. If only the range
          // changes, the sum is 0n and nothing moves.
          const moved = added + margin ? moveMoney(positions, desk, 'investment', added + margin) : {};
          leg.expect('margin', margin)();
          take();
          positions.changed(desk.purse);
          // Reached only if no step above has thrown, so rejected changes aren't listed.
          changes.push({
            type: 'adjust_params',
            create_time: desk.now(),
            quote_investment: textOf(added),
            extra_margin: textOf(margin),
            ...Object.fromEntries(range),
          });
          return moved;
        },
      },
    };
  },
});
