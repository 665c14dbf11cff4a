// Plans changes of the leverage of a running futures grid.

import type { JsonObject } from '../../../market/wire';
import { highestLeverageOf, maxPositionValueAt } from '../../futures/tiers';
import { formatMoney } from '../../money';
import { moveMoney } from '../positionTransfers';
import { estimatesToWire } from './estimates';
import { type Plan, reasonIn, type RunningGrid } from './plan';

/** Changes the leverage without changing the position, so a lower leverage needs a higher investment. */
export const planLeverage = ({ positions, desk, leg }: RunningGrid, { leverage }: JsonObject): Plan => {
  const { pair } = desk;
  const [newLeverage, oldLeverage, { investment }] = [Number(leverage), leg.leverage(), leg.preview()];
  const isAllowed =
    Number.isInteger(newLeverage) && newLeverage >= 1 && newLeverage <= highestLeverageOf(pair);
  // Leaves before the BigInt conversions below, which would throw for a fraction or for the NaN of
  // a missing leverage, and before a division by 0.
  if (!isAllowed || newLeverage === oldLeverage)
    return { reason: 'INVALID_LEVERAGE', answer: {}, make: () => {} };
  const maxPositionValue = investment * BigInt(oldLeverage);
  // Rounded up, so that the grid keeps its size.
  const newInvestment = (maxPositionValue + BigInt(newLeverage) - 1n) / BigInt(newLeverage);
  // Positive if the leverage falls. An investment of 100 at leverage 10 carries a value of 1000:
  // leverage 5 needs 200 for it, so 100 comes in, while leverage 20 needs 50, so 50 goes back.
  const addedInvestment = newInvestment - investment;
  const change = { leverage: newLeverage, investment: addedInvestment };
  const stateAfter = leg.preview(change);
  // The first true condition becomes the reason, so the order matters. The last one concerns only
  // a higher leverage, which takes money out of the grid.
  const reason = reasonIn({
    INVALID_STATUS: leg.isClosing(),
    INVALID_LEVERAGE: maxPositionValue > maxPositionValueAt(pair, newLeverage),
    INSUFFICIENT_BALANCE: addedInvestment > desk.userAvailable(pair.quote),
    DELTA_QUOTE_INVETMENT_TOO_SMALL: addedInvestment < 0n && stateAfter.totalValue < stateAfter.initialMargin,
  });
  return {
    reason,
    answer: { delta_quote_investment: formatMoney(addedInvestment), ...estimatesToWire(leg, stateAfter) },
    make: () => {
      // The money moves first, so that the grid keeps its old leverage and investment if the
      // transfer throws.
      const transferResult = moveMoney(positions, desk, 'investment', addedInvestment);
      leg.recordChange('adjust_params', { quote_investment: formatMoney(addedInvestment) }, () =>
        leg.apply(change),
      );
      return transferResult;
    },
  };
};
