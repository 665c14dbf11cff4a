import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { type LiquidationPrice, liquidationValueOf } from '@/bot/futuresGrid/liquidationPrice';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** What can end a leveraged bot with a loss. All prices are displayed ones. */
export interface Risk {
  /** Displayed name of the traded coin. */
  coin: string;
  /** A price for each direction that can liquidate the bot. */
  liquidation: readonly LiquidationPrice[];
  /** Undefined if there is none. */
  stopLoss?: {
    /** Prices of the stop-loss. Those that aren't set are empty or 0. */
    prices?: readonly (Numeric | undefined)[];
    /** Describes a stop-loss without a price, such as "20%". Undefined if its settings are hidden. */
    text?: string;
  };
}

/** Significant digits of displayed prices, as they are estimates. */
const shownDigits = 5;

const texts = {
  lost: { fall: 'bot_risk_lost_fall', rise: 'bot_risk_lost_rise' },
  stop: { fall: 'bot_risk_stop_fall', rise: 'bot_risk_stop_rise' },
} as const;

/**
 * Says how far the price has to move from `start` until the bot is lost or stopped, whatever comes first: one text for each
 * direction. Empty if the bot can't be liquidated.
 */
export const riskTexts = (
  { coin, liquidation, stopLoss }: Risk,
  start: Numeric | undefined,
  num: FormatNum,
): string[] => {
  if (liquidation.every((price) => price === 'never')) return [];
  const stopPrices = stopLoss?.prices?.filter(isPositive) ?? [];
  // A loss relative to the investment is reached before the liquidation, at an unknown price.
  if (stopLoss?.text && !stopPrices.length) return [`${$st('trade_stop_loss')}: ${stopLoss.text}`];
  if (!isPositive(start) || liquidation.includes('unknown'))
    return [`${$st('futures_grid_liquidation')}: --`];
  const outcomes = [
    ...stopPrices.map((price) => ({ outcome: 'stop' as const, price })),
    ...liquidation.map((price) => ({ outcome: 'lost' as const, price: orNaN(liquidationValueOf(price)) })),
  ].map(({ outcome, price }) => ({ outcome, price, change: new SafeDecimal(price).div(start).minus(1) }));
  return (['fall', 'rise'] as const).flatMap((direction) => {
    const isFall = direction === 'fall';
    const [first] = outcomes
      .filter(({ change }) => (isFall ? change.isNegative() : change.greaterThanOrEqualTo(0)))
      .toSorted((a, b) => a.change.abs().comparedTo(b.change.abs()));
    if (!first) return [];
    // Rounded towards the start, so that the loss never comes earlier than displayed.
    const rounding = isFall ? SafeDecimal.ROUND_CEIL : SafeDecimal.ROUND_FLOOR;
    const price = new SafeDecimal(first.price).toSignificantDigits(shownDigits, rounding);
    return $st(texts[first.outcome][direction], {
      coin,
      change: num(first.change.abs(), { style: 'percent', precision: 1 }),
      price: num(price, { subscriptZeros: true }),
    });
  });
};
