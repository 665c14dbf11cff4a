/*
 * Opens the margin form for a manual isolated position. The limits and the liquidation price
 * follow the current position, while the transfer is given the position as it was at the start, so
 * both are kept side by side. The lock key and the dedupe key come from the id of the position,
 * which ties the form to transfers made for it earlier.
 */
import { useState } from 'react';
import { usePartOfUserValue } from '@/base/store/userValue';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { positionLockKey } from '@/futures/account/livePosition';
import { manualMarginDedupeKey, moveManualMargin, withdrawableMargin } from '@/futures/margin/manualMargin';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import { positionRecordLink } from '@/futures/screens/components/recordLinks';
import { openPositionSheet, type PositionFormProps } from '@/futures/screens/positions/positionSheet';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { MoveMarginForm } from './MoveMarginForm';
import { reportMarginOutcome } from './reportMarginOutcome';

const MarginForm = ({ position, onDone }: PositionFormProps) => {
  // The position as it was when the sheet opened. If another device changes it before the user confirms, nothing is removed.
  const [initialPosition] = useState(position);
  const symbol = useSymbolWithDefault(position.symbol);
  // A missing margin becomes NaN and not 0, so that it can't pass for a position without margin.
  const {
    position_id: id,
    isolatedMargin = Number.NaN,
    positionQuantity,
    avgPrice,
    position_side: side,
  } = position;
  const coin = symbol.quote;
  // Undefined while the account or the coin's entry is missing, which the form treats as unknown
  // and not as an empty balance.
  const available = usePartOfUserValue(customAssets, (asset) => asset?.balanceMap[coin]?.available);
  // Without the tiers, or with an unknown side, no liquidation price is worked out and the form
  // shows "--".
  const tiers = useLeverageTiers(position.symbol).data;
  return (
    <MoveMarginForm
      symbol={symbol}
      margin={isolatedMargin}
      removable={withdrawableMargin(position)}
      available={available}
      // `assets`: margin after the change.
      liquidationAt={(assets) =>
        tiers && side !== 'unknown'
          ? calcuLiquidationPrice({
              leverageConfigs: tiers.rows,
              position: positionQuantity,
              avgPrice,
              side: side === 'LONG' ? 'long' : 'short',
              assets,
            })
          : undefined
      }
      lockKey={positionLockKey(id)}
      dedupeKeyOf={(amount, direction) => manualMarginDedupeKey({ id, coin }, amount, direction)}
      onMove={(amount, direction) =>
        moveManualMargin(
          initialPosition,
          direction,
          { amount, coin },
          reportMarginOutcome(direction, positionRecordLink(position)),
        )
      }
      onDone={onDone}
      onRetry={refreshAccountDetail}
    />
  );
};

/** Adds margin to an isolated position, or removes it. */
export const openMarginSheet = (position: FuturesPosition) => openPositionSheet(position, MarginForm);
