import { exitUnits } from '@/futures/exits/exitUnits';
import { ratePaidBy } from '@/futures/open/byHand/futuresOrder';
import type { NewPosition } from '@/futures/open/oneClick/openOneClick';
import type { PaidRate } from '@/futures/pair/feeRates';
import type { Chase } from '@/futures/terms/bookLevel';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type CustomOrderSide, oppositeOf } from '@/order/terms';

/** What the form holds beside its money and its exits. */
export interface OpeningEntry {
  side: CustomOrderSide;
  mode: OneClickOrderMode;
  /** Of an opening that waits, as the user sees it. */
  price: string;
  /** The user has given it: the book no longer suggests one. */
  isPriceChosen: boolean;
  /** What the user has given for the other modes: a trigger's price is no limit. */
  pricesOf: Partial<Record<OneClickOrderMode, string>>;
  /** Where the book gives the price. */
  chase: Chase;
  /** Of the most that can be invested, where the amount was chosen like that. */
  share: number;
  /** For each side, as a part of the price; what is recommended holds until the user chooses. */
  slippage: Partial<Record<CustomOrderSide, string>>;
  /** The position was ordered, and nothing was touched since: what stays in the form is no mistake of the user's. */
  isSent: boolean;
}

export const emptyEntry = (mode: OneClickOrderMode): OpeningEntry => ({
  side: 'BUY',
  mode,
  price: '',
  isPriceChosen: false,
  pricesOf: {},
  chase: { isOn: false, distance: '', unit: 'quote' },
  share: 0,
  slippage: {},
  isSent: false,
});

/** Each mode keeps the price that the user has given for it. */
export const inMode = (entry: OpeningEntry, mode: OneClickOrderMode): Partial<OpeningEntry> => {
  const pricesOf = { ...entry.pricesOf, [entry.mode]: entry.isPriceChosen ? entry.price : '' };
  const price = pricesOf[mode] ?? '';
  return { mode, price, isPriceChosen: price !== '', pricesOf };
};

/**
 * A position as the exchange opens it. A coin-margined pair is traded the other way round: who bets on a rising coin sells
 * dollars for it, at 1 ÷ the price, and so do the prices of the exits turn.
 */
export const toExchange = (shown: NewPosition): NewPosition => {
  const { symbol, side, price, level, exits } = shown;
  const symbolMode = symbol.options?.futuresMode ?? GridFuturesMode.normal;
  if (symbolMode !== GridFuturesMode.coin_m) return shown;
  const toReal = (seen?: string) => parseInputPriceToReal(seen, tradedDecimals(symbol), symbolMode);
  return {
    ...shown,
    side: oppositeOf(side),
    price: toReal(price),
    level: level && { ...level, farthest: toReal(level.farthest) },
    exits: exits?.map((exit) =>
      exitUnits[exit.by].isPrice ? { ...exit, value: toReal(exit.value) ?? '' } : exit,
    ),
  };
};

/** Which fee an opening pays. Nobody knows where the market stands once one is triggered. */
export const rateOfOpening = ({
  mode,
  ...order
}: Pick<OpeningEntry, 'mode' | 'side'> & { price?: Numeric; curPrice?: Numeric }): PaidRate =>
  ratePaidBy({ orderType: mode === 'Limit' ? 'LIMIT' : 'MARKET', ...order });

/** The pair's own price of one that the user sees. */
export const realPriceOf = ({ options }: ExchangeSymbol, price: string | number): SafeDecimal =>
  options?.futuresMode === GridFuturesMode.coin_m && Number(price)
    ? new SafeDecimal(1).div(price)
    : new SafeDecimal(price);
