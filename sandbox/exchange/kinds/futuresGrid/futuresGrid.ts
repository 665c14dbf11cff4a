// Simulates futures grids.

import type { Kind } from '../../bots/bot';
import type { Positions } from '../../futures/positions';
import { formatMoney, type Money } from '../../money';
import { pageOf } from '../../pages';
import { endOnLiquidation } from '../endOnLiquidation';
import { checkLeg, estimateGrids, extraMarginOf, investmentOf } from '../futuresTerms';
import { positionLists } from '../positionLists';
import { convertAllCoins } from '../spotGrid/gridFunds';
import { parseStopEntries } from '../stops';
import { liquidationPricesToWire } from './estimates';
import { createFuturesChanges } from './futuresChanges';
import { openLeg } from './futuresLeg';

/** A long, short or neutral grid on the futures market. */
export const futuresGrid = (positions: Positions): Kind => ({
  type: 'future_grid_v4',
  terms: (request, pair, core) => ({
    // `checkLeg` rejects an investment below the minimum, and returns the minimum.
    minInvestment: checkLeg(request, pair, core),
    funds: [[pair.quote, investmentOf(request) + extraMarginOf(request)]],
  }),
  // Estimates receive the start price as `triggerPrice`, all other functions as `condition`.
  estimate: ({ triggerPrice: condition, ...request }, pair, core) =>
    estimateGrids([{ ...request, condition }], extraMarginOf(request), pair, core),
  start: (desk, request) => {
    // A leg is one grid: this bot has one, a hedge has two.
    const leg = openLeg(positions, desk, request);
    const { record, checks, actions } = createFuturesChanges({ positions, desk, leg });
    const stopListening = endOnLiquidation(positions, desk, [leg.book]);
    /** Set if closing sold the quote coins for USDT: `quote` is their amount less the fee, and `dollars` the proceeds. */
    let conversion: { quote: Money; dollars: Money } | undefined;
    return {
      record: () => ({
        ...leg.record(),
        ...liquidationPricesToWire(leg.preview().liquidationPrices),
        ...record(),
        // What the user gets back. Locked grids, whose coins can't be withdrawn before a date, report it in dollars.
        ...(conversion &&
          (request.locked_order === true
            ? { unlock_quote_amount: '0', unlock_usdt_amount: formatMoney(conversion.dollars) }
            : { unlock_quote_amount: formatMoney(conversion.quote) })),
      }),
      close: ({ close_sell_model }) => {
        stopListening();
        leg.close();
        if (close_sell_model !== 'TO_USDT' || desk.pair.quote === 'USDT') return;
        // "false": futures grids are never converted to the base coin.
        const { quote } = convertAllCoins(desk, close_sell_model, false);
        conversion = { quote, dollars: desk.botBalance('USDT') };
      },
      orders: leg.orders,
      extractable: leg.extractable,
      lists: {
        ...positionLists(desk, [leg.book], leg.spare),
        adjust_record_list: (query) => pageOf(leg.changes.toReversed(), query),
        reinvest_list: (query) =>
          pageOf(leg.changes.filter(({ is_reinvest }) => is_reinvest).toReversed(), query),
      },
      checks,
      actions: {
        ...actions,
        // Changes the stops, and the start price of a waiting grid.
        trigger_price: (body) => {
          for (const entry of parseStopEntries(body, leg.hasStarted)) leg.trigger(entry);
        },
        pause: leg.pause,
        resume: leg.resume,
      },
    };
  },
});
