// Simulates the plan that refunds the fees of liquidations.

import type { TradingDesk } from '../../bots/tradingDesk';
import { userOf } from '../../futures/position';
import type { Positions } from '../../futures/positions';
import { houseAccount, type Ledger } from '../../ledger';
import type { PositionBook } from '../positionBook';

const memberLists = new WeakMap<Ledger, Set<string>>();

/** Ids of the users that have joined the plan. */
export const riskPlanMembers = (ledger: Ledger): Set<string> => {
  const members = memberLists.get(ledger) ?? new Set<string>();
  memberLists.set(ledger, members);
  return members;
};

/** Returns the fee of a liquidation to members of the plan. Call it before the bot ends with the position. */
export const refundLiquidations = (positions: Positions, desk: TradingDesk, book: PositionBook) => {
  const { core, ledgerAccount, pair, id } = desk;
  const userId = userOf(ledgerAccount);
  return positions.onEnd((position) => {
    const { fee } = position.liquidated;
    if (position.ended?.flag !== 'TAKEOVER' || !book.owns(position) || !fee) return;
    if (!riskPlanMembers(core.ledger).has(userId)) return;
    core.ledger.move(houseAccount, `${userId}/spot`, pair.quote, fee, 'grant', id);
  });
};
