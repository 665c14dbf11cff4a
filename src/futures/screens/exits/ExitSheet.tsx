/*
 * Sets the take-profit and stop-loss of a position that is already open. `openExitSheet` passes
 * the position to `openPositionSheet` with `PositionExits` as the form. That component gathers the
 * exits already placed, the parameters of both sides and the symbol's config, and hands them to
 * `ExitForm`. The liquidation warning is worked out again on each render, from the stop-loss's
 * current trigger price.
 */
import { useStr } from '@/base/texts/translate';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import type { FuturesPosition } from '../../account/customAsset';
import { useExitsOfPosition } from '../../exit/liveTriggers';
import { useFuturesTPSLConfig } from '../../exit/tpslConfig';
import { usePositionTPSLParams } from '../../exit/useTPSLParams';
import { openPositionSheet, type PositionFormProps } from '../positions/positionSheet';
import { ExitForm } from './ExitForm';
import { heldOf } from './setExits';

/** Whether the position may be liquidated before a stop-loss at this price can close it. */
const isNearLiquidation = ({ maint_price }: FuturesPosition, price?: string, limit?: string) => {
  const liquidation = new SafeDecimal(maint_price);
  // While the price, the limit or a positive liquidation price is missing, no warning is given.
  if (!price || !limit || !liquidation.greaterThan(0)) return false;
  // `limit` is a fraction of the liquidation price, and the distance counts in both directions.
  // With a liquidation price of 100 and a limit of 0.05, a stop-loss at 104 is near (4 < 5), but
  // one at 105 isn't (5 < 5 is false).
  return new SafeDecimal(price).minus(liquidation).abs().lessThan(liquidation.times(limit));
};

const PositionExits = ({ position, onDone }: PositionFormProps) => {
  const st = useStr();
  const { position_id: id, positionQuantity: quantity, avgPrice: price } = position;
  const { tpOrders, slOrders } = useExitsOfPosition(id);
  const limits = useFuturesTPSLConfig(position.symbol);
  const tp = usePositionTPSLParams({
    mode: 'tp',
    position,
    triggerPriceType: useAppPreferences('tpPriceType'),
  });
  const sl = usePositionTPSLParams({
    mode: 'sl',
    position,
    triggerPriceType: useAppPreferences('slPriceType'),
  });
  return (
    <ExitForm
      guardedId={id}
      most={() => heldOf(id)}
      symbol={useSymbolWithDefault(position.symbol)}
      quantity={quantity}
      openedAt={{ title: st('position_avg_price'), price }}
      known={[...tpOrders, ...slOrders]}
      tp={tp}
      sl={sl}
      isNearLiquidation={isNearLiquidation(position, sl.order?.triggerPrice, limits?.warningOffsetLimit)}
      onDone={onDone}
    />
  );
};

export const openExitSheet = (position: FuturesPosition) => openPositionSheet(position, PositionExits, '90%');
