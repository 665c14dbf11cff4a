import { displayedPairAndTrend } from '@/bot/read/displayedPair';
import {
  type Data,
  toDecimalText,
  toEnumValue,
  toNumberOrZero,
  toOptionalText,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * A trade that an expert has published, for others to follow. It has the displayed pair, prices and direction. For most trades,
 * these are the traded ones. Coin-margined pairs are displayed inverted: a long position in "USDT.PERP/BTC" is a short one in
 * "BTC.PERP" and "USDT", at 1 / price.
 */
export interface Signal {
  base: string;
  quote: string;
  /** Undefined if the server omits the direction. */
  isLong?: boolean;
  /** 1 without leverage. */
  leverage: number;
  /** Opening price of the trade. */
  price: string;
  /** Undefined while the trade is open, "NaN" if it was closed at an unknown price. */
  closePrice?: string;
  /** The latest comment of the expert on this trade. The post's `text` is the first one. */
  lastNote: string;
}

/** 1 if a rising price is a profit (long), -1 if it is a loss (short), `NaN` if unknown. */
export const priceDirectionOf = ({ isLong }: Signal): number => {
  if (isLong === undefined) return Number.NaN;
  return isLong ? 1 : -1;
};

/** Removes rounding errors of the traded price: 1 / 0.0000333333333333 is 30000.00000003, but displayed as 30000. */
const invertedDigits = 12;

/** Converts the traded pair, direction and prices of a signal for display. */
const displayedTradeOf = (signal: Data) => {
  const [tradedBase = '', tradedQuote = ''] = [toOptionalText(signal.base), toOptionalText(signal.quote)];
  const { base, quote, trend } = displayedPairAndTrend(tradedBase, tradedQuote, toOptionalText(signal.trend));
  const isInverted = base !== tradedBase;
  const priceOf = (price: unknown) =>
    isInverted
      ? new SafeDecimal(1).div(toDecimalText(price)).toSignificantDigits(invertedDigits).toFixed()
      : toDecimalText(price);
  return { base, quote, trend, priceOf };
};

const isSignalOpen = ({ signal_status, close_price }: Data): boolean => {
  if (signal_status === 'open') return true;
  if (signal_status === 'closed') return false;
  // Only closed trades have a closing price.
  return !Number(close_price);
};

export const readSignal = (record: Data): Signal => {
  const { base, quote, trend, priceOf } = displayedTradeOf(record);
  const [note = '', closeNote = ''] = [toOptionalText(record.note), toOptionalText(record.close_note)];
  const isOpen = isSignalOpen(record);
  return {
    base,
    quote,
    isLong: { long: true, short: false, unknown: undefined }[toEnumValue(['long', 'short'], trend)],
    leverage: toNumberOrZero(record.leverage) || 1,
    price: priceOf(record.price),
    closePrice: isOpen ? undefined : priceOf(record.close_price),
    lastNote: isOpen ? note : closeNote,
  };
};
