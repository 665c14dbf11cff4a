// Liquidates simulated futures positions.

import type { LedgerAccount } from '../ledger';
import { absolute, type Money, multiply, roundDown } from '../money';
import type { Closing } from './closing';
import type { OpenPositions } from './openPositions';
import { isManual, type Position } from './position';
import { maintenanceOf, tiersOf } from './tiers';

export const createLiquidation = (openPositions: OpenPositions, closing: Closing) => {
  const { markOf, valueOf } = openPositions;

  const liquidatePart = (position: Position, size: Money, fee: Money) => {
    const { liquidated, pair } = position;
    const price = markOf(pair);
    closing.closePart(position, size, price);
    closing.book(position, -fee, 'liquidation');
    liquidated.size += size;
    liquidated.value += multiply(price, absolute(size));
    liquidated.fee += fee;
    if (!position.size) closing.end(position, 'TAKEOVER');
  };

  /**
   * Liquidates half of the largest position, as smaller positions need less maintenance margin. Returns undefined if the
   * position is in the lowest tier or belongs to a bot: bots are liquidated completely.
   */
  const liquidateHalf = (positions: readonly Position[]): Position | undefined => {
    const [largestPosition] = positions
      .filter(isManual)
      .toSorted((a, b) => (valueOf(b) > valueOf(a) ? 1 : -1));
    if (!largestPosition) return undefined;
    const { pair, size } = largestPosition;
    const [lowestTier] = tiersOf(pair);
    if (!lowestTier || valueOf(largestPosition) <= lowestTier.maxValue) return undefined;
    const half = roundDown(absolute(size) / 2n, pair.amountDecimals);
    const fee = multiply(multiply(markOf(pair), half), lowestTier.rate);
    liquidatePart(largestPosition, size > 0n ? half : -half, fee);
    return largestPosition;
  };

  /** Liquidates positions that share the margin in a ledger account. Returns those that it has changed. */
  return (ledgerAccount: LedgerAccount, coin: string): Position[] => {
    const positions = openPositions.sharingMargin(ledgerAccount, coin);
    const reducedPosition = liquidateHalf(positions);
    if (reducedPosition) return [reducedPosition];
    for (const position of positions)
      liquidatePart(position, position.size, maintenanceOf(position.pair, valueOf(position)));
    return positions;
  };
};
