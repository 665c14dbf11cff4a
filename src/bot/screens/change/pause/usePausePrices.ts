import { useState } from 'react';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import {
  parseInputPriceToReal,
  parseRealPriceToDisplay,
  tradedDecimals,
} from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { draftKeyOf, pausePriceDrafts, type PausePrices } from './pausePriceDrafts';

type PauseFormProps = Omit<FuturesGridFormProps, 'onDone'>;

/** Returns which of the pause prices the latest price has already passed. The bot would then pause immediately. */
const passedSideOf = (
  latestPrice: string | undefined,
  { upper, lower }: PausePrices,
  { grid, displayedPair }: PauseFormProps,
) => {
  const currentPrice = parseRealPriceToDisplay(latestPrice, displayedPair.precision, grid.mode);
  if (!currentPrice) return undefined;
  if (isPositive(upper) && new SafeDecimal(upper).lessThanOrEqualTo(currentPrice)) return 'upper';
  if (isPositive(lower) && new SafeDecimal(lower).greaterThanOrEqualTo(currentPrice)) return 'lower';
  return undefined;
};

/**
 * Converts the displayed prices for the request, which needs those of the traded pair, with `up` above `down`. Coin-margined
 * pairs are traded at 1 ÷ the displayed price. For example, the displayed prices 50,000 and 100,000 become 0.00002 (`up`) and
 * 0.00001 (`down`).
 */
const tradedLimitsOf = ({ upper, lower }: PausePrices, { grid, symbol }: PauseFormProps) => {
  const toTradedPrice = (price: string) => parseInputPriceToReal(price, tradedDecimals(symbol), grid.mode);
  return grid.mode === GridFuturesMode.coin_m
    ? { up: toTradedPrice(lower), down: toTradedPrice(upper) }
    : { up: toTradedPrice(upper), down: toTradedPrice(lower) };
};

/** State of a form for the prices at which a futures grid pauses by itself. */
export const usePausePrices = (props: PauseFormProps) => {
  const { order, grid } = props;
  // The prices that the bot had when the sheet opened. Empty if it had none.
  const [savedPrices] = useState<PausePrices>(() => ({
    upper: numberFieldValue(grid.trigger_pause_price_up_for_ui),
    lower: numberFieldValue(grid.trigger_pause_price_down_for_ui),
  }));
  // Includes these prices, so that a draft isn't used after another device has changed them.
  const draftKey = draftKeyOf(order.id, savedPrices);
  const [prices, setPrices] = useState<PausePrices>(() => ({
    ...savedPrices,
    // Prices that were typed before the sheet was closed, but not sent.
    ...pausePriceDrafts.get(draftKey),
  }));
  const latestPrice = useLatestPrice(order);
  return {
    /** As displayed in the fields. */
    prices,
    setPrice: (side: keyof PausePrices, text: string) => {
      setPrices({ ...prices, [side]: text });
      pausePriceDrafts.set(draftKey, { ...pausePriceDrafts.get(draftKey), [side]: text });
    },
    /** Call this once the prices are sent. */
    deleteDraft: () => pausePriceDrafts.delete(draftKey),
    hasPrice: isPositive(prices.upper) || isPositive(prices.lower),
    passedSide: passedSideOf(latestPrice, prices, props),
    tradedLimits: tradedLimitsOf(prices, props),
  };
};
