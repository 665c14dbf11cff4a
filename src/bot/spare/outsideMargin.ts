// Spare: position limits and liquidation prices of futures grids on external exchanges. No page offers them at present, but they
// belong to the interface of bots.

import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { priceAtMaintenanceMargin } from '@/futures/pair/liquidationPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface PositionTier {
  /** Highest leverage of the tier. */
  leverage: number;
  /** Maximum value of the position. */
  value?: number;
}
export interface MaintenanceTier {
  /** Position value from which the tier applies. */
  value: number;
  /** Maintenance margin, as a fraction of the value. */
  ratio: number;
  /** Amount deducted from the maintenance margin, as the part of the value in lower tiers only requires their lower rates. */
  calc_n: number;
}
export interface LeverageGroup {
  symbols: string[];
  max_leverage: number;
  max_position_levels: PositionTier[];
  maintenance_margin_levels: MaintenanceTier[];
}

/** Maximum position for a leverage. Undefined if the leverage is too high, 0 if the server omits the value. */
export const getMaxPosition = (
  { max_position_levels }: LeverageGroup,
  leverage: number,
): number | undefined => {
  const tier = max_position_levels
    .toSorted((a, b) => a.leverage - b.leverage)
    .find((level) => level.leverage >= leverage);
  return tier && (tier.value ?? 0);
};

interface Position {
  price: Numeric;
  quantity: Numeric;
  leverage: Numeric;
  fees?: Numeric;
  /** Funds in addition to the position's own margin. */
  assets?: Numeric;
  /** Direction of the position. The sign of `quantity` is ignored. */
  trend: string;
}

interface HeldPosition {
  margin: Numeric;
  price: Numeric;
  quantity: Numeric;
  /** Direction of the position. The sign of `quantity` is ignored. */
  trend: string;
}

const liquidationPriceAt = ({ trend, ...heldPosition }: HeldPosition, maintenanceRate: Numeric) =>
  priceAtMaintenanceMargin({ ...heldPosition, isLong: trend === GridFuturesTrend.long }, maintenanceRate);

const priceInTier = (position: Position, { ratio, calc_n }: MaintenanceTier): SafeDecimal => {
  const { price, quantity, leverage, fees = 0, assets = 0, trend } = position;
  const value = new SafeDecimal(quantity).abs().times(price);
  // Deducting `calc_n` from the maintenance margin has the same effect as adding it to the margin.
  const margin = value.div(leverage).plus(assets).minus(fees).plus(calc_n);
  return liquidationPriceAt({ margin, price, quantity, trend }, ratio);
};

/**
 * Liquidation price by the tier for the position's value at liquidation. Empty without a position, or if the tiers are unknown.
 */
export const getLiquidationPriceMatchMaintenances = (
  position: Position,
  tiers: readonly MaintenanceTier[],
): string => {
  const sorted = tiers.toSorted((a, b) => a.value - b.value);
  const [lowest] = sorted;
  const quantity = new SafeDecimal(position.quantity).abs();
  if (!lowest || quantity.isZero()) return '';
  const notional = priceInTier(position, lowest).times(quantity);
  const tier = sorted.findLast(({ value }) => notional.greaterThanOrEqualTo(value)) ?? lowest;
  return priceInTier(position, tier).toFixed();
};

const tierWidth = 1_000_000;

/** 0.5 % for a value up to one million, plus 0.5 % for each further million. */
export const bybitMaintenanceRate = (quantity: Numeric, price: Numeric): SafeDecimal => {
  const value = new SafeDecimal(quantity).times(price).abs();
  return SafeDecimal.max(1, value.div(tierWidth).ceil()).times(0.005);
};
export const bybitLiquidationPrice = (heldPosition: HeldPosition) =>
  liquidationPriceAt(heldPosition, bybitMaintenanceRate(heldPosition.quantity, heldPosition.price));

export const bitgetFeeRate = 0.0006;
/** This exchange adds its fee to the maintenance margin of 0.5%. */
export const bitgetLiquidationPrice = (heldPosition: HeldPosition) =>
  liquidationPriceAt(heldPosition, 0.005 + bitgetFeeRate);
