import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { AdjustCheckInfo } from './adjustRequest';

// Before the user changes the range of a futures grid, the app warns of the loss that the change would cause.
//
// Coin-margined grids are displayed with the inverted pair, and so with the opposite direction: they trade dollars for bitcoin, and
// selling dollars is buying bitcoin.
const isInverted = ({ mode }: FuturesGridOrder) => mode === GridFuturesMode.coin_m;
const isTradedLong = ({ position }: FuturesGridOrder) => position > 0;
const isDisplayedLong = (grid: FuturesGridOrder) =>
  isInverted(grid) ? !isTradedLong(grid) : isTradedLong(grid);

/** A part of the position is closed at a loss. */
interface ClosingLoss {
  /** Closed amount in the traded pair's base coin. */
  closed: SafeDecimal;
  /** Negative, in the traded pair's quote coin. */
  pnl: SafeDecimal;
}

/** Compares the position with the one after the change. Returns `undefined` if the change causes no loss. */
const lossOf = (
  grid: FuturesGridOrder,
  info: AdjustCheckInfo,
  price: Numeric,
): ClosingLoss | 'worse entry price' | undefined => {
  const { estimate_position_after: positionAfter, estimate_position_open_price_after: entryAfter } = info;
  const currentPosition = new SafeDecimal(grid.position);
  if (positionAfter === undefined || currentPosition.isZero()) return undefined;
  // Short positions are negative, and profit from falling prices. Multiplied by `sign`, their sizes and price changes can be compared
  // like those of long ones.
  const sign = currentPosition.isNegative() ? -1 : 1;
  const currentSize = currentPosition.times(sign);
  // Negative if a neutral grid changes the direction of its position.
  const sizeAfter = new SafeDecimal(positionAfter).times(sign);
  // 0 if the position grows, and never more than the whole position.
  const closed = SafeDecimal.max(0, SafeDecimal.min(currentSize.minus(sizeAfter), currentSize));
  const pnl = new SafeDecimal(price).minus(grid.position_open_price).times(sign).times(closed);
  if (pnl.lessThan(0)) return { closed, pnl };
  // A position in the other direction has nothing to do with the current entry price.
  if (!isPositive(entryAfter) || !sizeAfter.greaterThan(0)) return undefined;
  const isWorse = new SafeDecimal(entryAfter).minus(grid.position_open_price).times(sign).greaterThan(0);
  return isWorse ? 'worse entry price' : undefined;
};

const closingLossText = (
  grid: FuturesGridOrder,
  { closed, pnl }: ClosingLoss,
  price: Numeric,
  num: FormatNum,
): string => {
  const pair = grid.symbolForUI;
  // The base coin of the inverted pair is the quote coin of the traded one.
  const [displayedClosed, displayedLoss] = isInverted(grid)
    ? [closed.times(price), pnl.div(price)]
    : [closed, pnl];
  // The exchange closes a long position by a sale, and a short one by a purchase. So for pairs that aren't coin-margined, the text
  // never says that more is sold than the position contains, nor that less is bought back.
  const isClosedBySale = isTradedLong(grid);
  const amountRounding = isClosedBySale ? 'down' : 'up';
  const values = {
    baseAmount: num(displayedClosed, { precision: pair?.amount ?? 8, rounding: amountRounding }),
    base: pair?.baseDisplay ?? '',
    quoteAmount: num(displayedLoss.abs(), { precision: pair?.precision ?? 8, rounding: 'up' }),
    quote: pair?.quoteDisplay ?? '',
  };
  return isDisplayedLong(grid)
    ? $st('grid_futures_adjust_warn_price_loss_long', values)
    : $st('grid_futures_adjust_warn_price_loss_short', values);
};

/** Undefined if the entry price stays the same after rounding. */
const entryPriceText = (
  grid: FuturesGridOrder,
  { estimate_position_open_price_after: entryAfter }: AdjustCheckInfo,
  num: FormatNum,
): string | undefined => {
  const pair = grid.symbolForUI;
  const precision = pair?.precision ?? 8;
  const priceText = (value: Numeric) => `${num(value, { precision })} ${pair?.quoteDisplay ?? ''}`;
  const displayedEntryAfter = parsePriceForMode(entryAfter, pair ?? { precision }, grid.mode);
  const avgAfter = priceText(displayedEntryAfter ?? '');
  const avgCurrent = priceText(grid.position_open_price_for_ui);
  if (avgAfter === avgCurrent) return undefined;
  return isDisplayedLong(grid)
    ? $st('grid_futures_adjust_warn_avg_loss_up', { avgAfter, avgCurrent })
    : $st('grid_futures_adjust_warn_avg_loss_down', { avgAfter, avgCurrent });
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
  return loss === 'worse entry price'
    ? entryPriceText(grid, info, num)
    : closingLossText(grid, loss, price, num);
};
