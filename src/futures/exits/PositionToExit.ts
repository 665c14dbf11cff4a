import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TriggerPriceType } from '@/order/triggerTerms';

/**
 * Figures of the position that an exit closes, with displayed prices and quantities. The position is open, or will be opened by an
 * order: see `manualPositionToExit` and `oneClickPositionToExit`.
 */
export interface PositionToExit {
  symbol: ExchangeSymbol;
  /** Coin of the margin. Returns are fractions of the margin. */
  coin: string;
  margin: Numeric;
  isLong: boolean;
  /** Coin-margined: traded at 1 ÷ the displayed price. */
  isInverted?: boolean;
  /** Open quantity in the displayed coin, without a sign. */
  openQuantity: Numeric;
  /** Opening price. */
  entryPrice?: Numeric;
  /** Market price, also for pending orders. */
  latest?: Numeric;
  /** Current prices by trigger type. For pending orders: the price at which they open. */
  prices: Partial<Record<TriggerPriceType, Numeric>>;
  /** Liquidation price. */
  liquidation?: Numeric;
  /** Minimum distance of a stop-loss from the liquidation price, as a fraction of it. */
  minStopDistance?: Numeric;
  /** Return on the margin when closing at a price, as a fraction. `priceAt` is the inverse. */
  returnAt: (price: Numeric) => SafeDecimal;
  priceAt: (rate: Numeric) => SafeDecimal;
  /**
   * The user's part of a profit, by default all of it. The leader of a copied position gets a share, and a bonus bears losses.
   */
  userProfitOf?: (profit: SafeDecimal) => SafeDecimal;
  /** Slippage that the exchange recommends, as a fraction of the price. */
  recommendedSlippage?: string;
  /** Minimum profit before a stop-loss can lock in a part of it. Only set for open one-click positions. */
  minProfitToLock?: SafeDecimal;
}

/** Whether the current profit is large enough to lock in a part of it. */
export const canLockProfit = ({ minProfitToLock, latest, margin, returnAt }: PositionToExit): boolean =>
  minProfitToLock !== undefined &&
  Number(latest) > 0 &&
  returnAt(latest ?? 0)
    .times(margin)
    .greaterThanOrEqualTo(minProfitToLock);
