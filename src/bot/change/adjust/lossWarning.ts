import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { AdjustCheckInfo } from './adjustRequest';

/** `direct`: part of the position is closed at a loss. `indirect`: the entry price gets worse. */
interface Loss {
  type: 'direct' | 'indirect';
  /** Closed amount in the traded pair's base coin, negative for short positions. */
  closed: SafeDecimal;
  /** Profit of the closed amount in the traded pair's quote coin. Negative for `direct` losses only. */
  pnl: SafeDecimal;
}

/** Compares the position with the one after the change. Returns `undefined` if the change causes no loss. */
const lossOf = (grid: FuturesGridOrder, info: AdjustCheckInfo, price: Numeric): Loss | undefined => {
  const { estimate_position_after: positionAfter, estimate_position_open_price_after: entryAfter } = info;
  const currentPosition = new SafeDecimal(grid.position);
  if (positionAfter === undefined || currentPosition.isZero()) return undefined;
  // Short positions are negative. Multiplied by `sign`, they can be calculated like long ones.
  const sign = currentPosition.isNegative() ? -1 : 1;
  const reduction = currentPosition.minus(positionAfter).times(sign);
  // 0 if the position grows, and never more than the whole position.
  const closed = SafeDecimal.max(0, SafeDecimal.min(reduction, currentPosition.abs())).times(sign);
  const pnl = new SafeDecimal(price).minus(grid.position_open_price).times(closed);
  if (pnl.lessThan(0)) return { type: 'direct', closed, pnl };
  // Neutral grids can change the direction of their position, which then has nothing to do with the current entry price.
  const isSameDirection = new SafeDecimal(positionAfter).times(sign).greaterThan(0);
  if (!isPositive(entryAfter) || !isSameDirection) return undefined;
  const isWorse = new SafeDecimal(entryAfter).minus(grid.position_open_price).times(sign).greaterThan(0);
  return isWorse ? { type: 'indirect', closed, pnl } : undefined;
};

/** Warning about the loss that a change would cause at the latest `price` of the traded pair. Undefined if there is none. */
export const adjustWarningText = (
  grid: FuturesGridOrder,
  info: AdjustCheckInfo | undefined,
  price: Numeric | undefined,
  num: FormatNum,
): string | undefined => {
  if (!info || !isPositive(price)) return undefined;
  const loss = lossOf(grid, info, price);
  if (!loss) return undefined;
  const { mode, symbolForUI: pair, position_open_price_for_ui: currentAverage } = grid;
  const isInverted = mode === GridFuturesMode.coin_m;
  const isTradedLong = grid.position > 0;
  // Coin-margined grids are displayed with the inverted pair, and so with the opposite direction: selling dollars for bitcoin is
  // buying bitcoin.
  const isLong = isInverted ? !isTradedLong : isTradedLong;
  const [precision, amount] = [pair?.precision ?? 8, pair?.amount ?? 8];
  const [base, quote] = [pair?.baseDisplay ?? '', pair?.quoteDisplay ?? ''];
  if (loss.type === 'indirect') {
    const priceText = (value: Numeric) => `${num(value, { precision })} ${quote}`;
    const averagePrice = parsePriceForMode(
      info.estimate_position_open_price_after,
      pair ?? { precision },
      mode,
    );
    const [avgAfter, avgCurrent] = [priceText(averagePrice ?? ''), priceText(currentAverage)];
    // Differences that are rounded away are no loss.
    if (avgAfter === avgCurrent) return undefined;
    return $st(isLong ? 'grid_futures_adjust_warn_avg_loss_up' : 'grid_futures_adjust_warn_avg_loss_down', {
      avgAfter,
      avgCurrent,
    });
  }
  // The base coin of the inverted pair is the quote coin of the traded one.
  const [displayedClosed, displayedLoss] = isInverted
    ? [loss.closed.times(price), loss.pnl.div(price)]
    : [loss.closed, loss.pnl];
  return $st(
    isLong ? 'grid_futures_adjust_warn_price_loss_long' : 'grid_futures_adjust_warn_price_loss_short',
    {
      // Rounded down with its sign, which isn't displayed: 1.239 becomes "1.23", and −1.231 becomes "1.24".
      baseAmount: num(displayedClosed.abs(), {
        precision: amount,
        rounding: displayedClosed.isNegative() ? 'up' : 'down',
      }),
      base,
      quoteAmount: num(displayedLoss.abs(), { precision, rounding: 'up' }),
      quote,
    },
  );
};
