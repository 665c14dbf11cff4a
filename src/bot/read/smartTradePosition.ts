import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  type Data,
  defineRecord,
  id,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  rawValue,
  text,
  toRecordList,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { displayedPairOf } from './displayedPair';

// Reads the position of a futures smart trade. Coin-margined pairs are traded in reverse: users see the price of BTC in dollars, but
// the exchange trades dollars for BTC. `tradedPositionOf` has the values of the traded pair, `displayedPositionOf` what users see.

/** Entry of the record's `portfolio`, with the values of the traded pair. */
export const convertEntry = defineRecord({
  base: id(),
  side: text(),
  mode: text(),
  ...numbersOrNaN('qty_long', 'qty_short', 'amount_long', 'amount_short', 'amount_settle'),
  // `maint_price` is the liquidation price. Nothing in the app uses `hl_reach_…` at present.
  leverage: numberOrNaN(),
  ...numbersOrNaN('maint_price', 'hl_reach_price', 'hl_reach_ratio'),
  tp_sl: rawValue,
});

const convertTerms = defineRecord({
  side: text(),
  leverage: numberOrZero(),
  averagePrice: numberOrZero('active_position_avg_price'),
  /** Limit or trigger price of the opening. It can follow the order book. */
  price: numberOrZero(),
});

/**
 * Average price of the traded pair. If the server omits it (`receivedPrice` is 0), it is calculated from the cash flows of the
 * trades: payments are negative, receipts positive.
 *
 * Example: 3 coins were bought at 100 (`amount_long` is -300), and one was sold at 120 (`amount_short` is 120). `amount_settle` is
 * -20, which removes the profit of the sale. The sum is -200: the 2 open coins have cost 100 each.
 */
const averagePriceOf = (entry: ReturnType<typeof convertEntry>, receivedPrice: number): number => {
  if (receivedPrice) return receivedPrice;
  const positionSize = SafeDecimal.sum(entry.qty_long, entry.qty_short);
  if (positionSize.isZero()) return 0;
  const cashFlow = SafeDecimal.sum(entry.amount_long, entry.amount_short, entry.amount_settle);
  return cashFlow.div(positionSize).abs().toNumber();
};

const tradedPositionOf = (data: Data) => {
  // There is only one entry. The server sends the terms of the position in it or beside it.
  const [rawEntry = {}] = toRecordList(data.portfolio);
  const entry = convertEntry(rawEntry);
  const terms = convertTerms({ ...data, ...rawEntry });
  return {
    coin: entry.base,
    isShort: terms.side?.toLowerCase() === 'sell',
    leverage: terms.leverage,
    /** Negative for shorts. */
    size: SafeDecimal.sum(entry.qty_long, entry.qty_short),
    averagePrice: averagePriceOf(entry, terms.averagePrice),
    openingPrice: terms.price,
    liquidationPrice: entry.maint_price,
  };
};

/**
 * The position as users see it. For coin-margined pairs, prices and direction are inverted: if BTC costs 50,000 dollars, the exchange
 * trades dollars at 1 ÷ 50,000 BTC, and a long in BTC is a short in dollars.
 *
 * `botPair` has the quote coin, and the base coin for a record without a position.
 */
export const displayedPositionOf = (data: Data, botPair: { base: string; quote: string }) => {
  const traded = tradedPositionOf(data);
  const tradedCoin = traded.coin || botPair.base;
  const mode = futuresModeOf(tradedCoin, botPair.quote);
  const isInverted = mode === GridFuturesMode.coin_m;
  const pair = displayedPairOf(tradedCoin, botPair.quote, mode);
  const decimals = SymbolDataProvider.getSymbol(pair.base, pair.quote) ?? { precision: 2 };
  const displayedPrice = (price: number) => Number(parsePriceForMode(price, decimals, mode));
  const displayedSize = () => {
    if (!isInverted) return traded.size;
    // A short of 50,000 dollars at 1 ÷ 50,000 BTC is displayed as a long of 1 BTC.
    const sizeInCoin = traded.size.times(traded.averagePrice).negated();
    return sizeInCoin.toDecimalPlaces(getFuturesCoinPrecision(botPair.quote));
  };
  return {
    pair,
    isShort: isInverted ? !traded.isShort : traded.isShort,
    leverage: traded.leverage,
    /** Negative for shorts. */
    positionSize: displayedSize().toNumber(),
    averagePrice: traded.size.isZero() ? 0 : displayedPrice(traded.averagePrice),
    openingPrice: displayedPrice(traded.openingPrice),
    liquidation: displayedPrice(traded.liquidationPrice),
  };
};
