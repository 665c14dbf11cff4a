import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { tierOfLeverage } from '@/futures/pair/leverageTiers';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import { affectedPositions } from './affectedPositions';
import type { FutureUIOrderParams, SizedOrder } from './futuresOrder';
import type { TradeTerms } from './orderTerms';
import { sizeForLimits } from './sizeUnits';

type Order = Pick<FutureUIOrderParams, 'symbol' | 'side' | 'reduceOnly' | 'investSide'> &
  Pick<SizedOrder, 'tradePrice' | 'quantity' | 'value'>;

/**
 * Estimates the value of the position after an order, and the maximum size of an order that the leverage allows: see `sizeUnits`
 * for its unit. The maximum is NaN if the limit of the leverage is unknown.
 */
export const positionAfterOrder = (
  order: Order,
  { asset, settings, tiers }: TradeTerms,
  marketPrice: Numeric,
) => {
  const { symbol, side, reduceOnly = false, investSide, tradePrice } = order;
  const { sameSide, opposite } = affectedPositions(asset, { symbol, side, reduceOnly });
  const isOneWay = asset.positionMode === 'BUYSELL';
  // One-way mode has a single position. If it is an opposite one, the order closes it first.
  const affectedPosition = isOneWay ? (sameSide ?? opposite) : sameSide;
  // A position on the same side reduces the maximum, so it is valued at the higher price. An opposite one increases the maximum, so
  // it is valued at the lower price. The maximum is then rather too low than too high.
  const positionPrice =
    affectedPosition === sameSide
      ? SafeDecimal.max(marketPrice, tradePrice)
      : SafeDecimal.min(marketPrice, tradePrice);
  const [positionValue, maxSize] = CalculateUtils.getEstNotional({
    positionMode: asset.positionMode,
    marginType: settings.marginType,
    positionQty: affectedPosition?.positionQuantity,
    reversePositionQty: isOneWay ? undefined : opposite?.positionQuantity,
    invest: sizeForLimits(investSide, order),
    investSide,
    orderSide: side,
    reduceOnly,
    precision: costDecimals(symbol),
    amountPrecision: symbol.amount,
    leverageRow: tierOfLeverage(tiers.rows, settings.leverage),
    // Only the last of these is a mark price. The others value the position before the order, and after it.
    markPrice: positionPrice,
    esMarkPrice: tradePrice,
    avgMarkPrice: marketPrice,
  });
  return { positionValue, maxSizeByLeverage: new SafeDecimal(maxSize) };
};
