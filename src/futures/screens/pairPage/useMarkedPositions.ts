import { usePageActive } from '@/base/activity/usePageActive';
import { usePartOfUserValue } from '@/base/store/userValue';
import { customAssets as futuresAccount } from '@/futures/account/futuresAccount';
import { exitsOf } from '@/futures/exits/displayedExits';
import type { Exit, ExitMode } from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';
import { exitPriceOf } from '@/futures/exits/exitValues';
import { oneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import { exitKindOf } from '@/futures/exits/TPSLUtils';
import { closePriceOfStop } from '@/futures/exits/trailingStopInput';
import { hasPosition } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useOpenTriggers } from '@/futures/orders/liveTriggers';
import { useFeeRate } from '@/futures/pair/feeRates';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useTicker } from '@/market/ticker/useTicker';
import { second } from '@/network/clock/spans';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useOneClickPositionsOf } from './useOneClickPositionsOf';

// The chart of a futures pair marks the user's positions with lines at these prices. Coin-margined pairs are traded at 1 ÷ the
// displayed price, so their prices are converted to those of the "displayed pair".
//
// There are two kinds of positions: the server manages a one-click position as one order, with its take-profit and stop-loss ("exits")
// in its record. Exits of manual positions are orders of their own, which wait for a trigger price.

/** Displayed prices of a position. Prices that are missing or 0 are unknown and get no line. */
export interface MarkedPosition {
  averagePrice?: Numeric;
  liquidationPrice?: Numeric;
  exits: { kind: ExitMode | 'trailingStop'; price?: Numeric }[];
}

/** One-click positions in a pair. Their fields that end in `_for_ui` are already prices of the displayed pair. */
export const useMarkedOneClickPositions = (
  symbol: ExchangeSymbol,
  displayedPair: ExchangeSymbol,
): MarkedPosition[] => {
  const { taker } = useFeeRate(symbol.symbol);
  const priceOf = (exit: Exit, order: OneClickOrder) => {
    // The server's prices are stored by the exit's id. Exits of the whole position have none, and are stored by "tp" or "sl".
    const expectedPrice = order.expectedExitPrices?.[exit.id ?? exit.mode];
    if (expectedPrice !== undefined) return expectedPrice;
    // Without a price from the server, the app calculates it.
    return exitPriceOf(exit, oneClickPositionToExit(order, displayedPair, taker));
  };
  return (useOneClickPositionsOf(symbol) ?? []).filter(hasPosition).map((order) => ({
    averagePrice: order.active_position_avg_price_for_ui,
    liquidationPrice: order.maint_price_for_ui,
    exits: exitsOf(order).map((exit) => ({
      kind: exitUnits[exit.by].isTrailing ? 'trailingStop' : exit.mode,
      price: priceOf(exit, order),
    })),
  }));
};

interface ManualOptions {
  /** Converts a price of the traded pair to the displayed one. */
  displayedPrice: (price?: string) => number;
  /** Whether the chart shows trailing stops, which need the latest price. */
  showsTrailingStops: boolean;
}

/** Manual positions in a pair, with the waiting orders that would close them. */
export const useMarkedManualPositions = (
  { symbol, base, quote }: ExchangeSymbol,
  { displayedPrice, showsTrailingStops }: ManualOptions,
): MarkedPosition[] => {
  const isActive = usePageActive();
  const fixedExits = useOpenTriggers('TP_SL', isActive) ?? [];
  const trailingStops = useOpenTriggers('TRACK_BACK', isActive) ?? [];
  const needsPrice = showsTrailingStops && trailingStops.some((stop) => stop.symbol === symbol);
  const latestPrice = useTicker({ base, quote, isActive: isActive && needsPrice, interval: second })?.latest;
  const positions = usePartOfUserValue(futuresAccount, (account) => account?.positionMap[symbol], isActive);
  return (positions ?? []).map(({ position_id, position_side, avgPrice, maint_price }) => ({
    averagePrice: displayedPrice(avgPrice),
    liquidationPrice: displayedPrice(maint_price),
    exits: [...fixedExits, ...trailingStops].flatMap((trigger) => {
      const kind = trigger.trigger_position_id === position_id && exitKindOf(trigger);
      if (!kind) return [];
      if (kind !== 'trailingStop') return { kind, price: displayedPrice(trigger.trigger_price) };
      const price = closePriceOfStop(trigger, { position_side }, latestPrice);
      return { kind, price: displayedPrice(price?.toFixed()) };
    }),
  }));
};
