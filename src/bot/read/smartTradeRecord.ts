import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  booleanFields,
  calculatedLaterFields,
  type Data,
  defineRecord,
  flag,
  id,
  list,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  rawValue,
  text,
  toRecordList,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { displayedPairOf } from './displayedPair';

// Reads the server's record of a futures smart trade ("FST"): a position that a bot opens, monitors and closes.
//
// Coin-margined pairs are traded in reverse: users see the price of BTC in dollars, but the exchange trades dollars for BTC. Most
// fields keep the values of the traded pair, for calculations. `displayed` has the position as users see it.

const convertEntry = defineRecord({
  base: id(),
  side: text(),
  mode: text(),
  ...numbersOrNaN('qty_long', 'qty_short', 'amount_long', 'amount_short', 'amount_settle'),
  // `maint_price` is the liquidation price. Nothing in the app uses `hl_reach_…` at present.
  leverage: numberOrNaN(),
  ...numbersOrNaN('maint_price', 'hl_reach_price', 'hl_reach_ratio'),
  tp_sl: rawValue,
});

const convertFields = defineRecord({
  // `quote_invest` is the first investment, `quote_amount` the current balance without the result of the open position.
  quote_invest: numberOrNaN(),
  /** A bonus of the exchange paid the investment. */
  is_bonus: flag(),
  /** Set for prop trading. */
  investment_from: text(),
  // Omitted if they are 0.
  ...numbersOrZero('transfer_in', 'transfer_out'),
  // `trx_24h`: number of trades in the last 24 hours.
  ...numbersOrNaN('quote_amount', 'funding_fee', 'fee', 'trx_24h'),
  // Omitted if it is 0.
  profit: numberOrZero(),
  ...calculatedLaterFields(
    'gridProfit',
    'totalProfit',
    'unRealizedProfit',
    'gridProfitPercent',
    'unrealizedProfitPercent',
    'totalProfitPercent',
  ),
  portfolio: list((data: Data) => {
    const entry = convertEntry(data);
    return { ...entry, baseDisplay: SymbolDataProvider.getCoinDisplay(entry.base) };
  }),
});

/** Terms of the position, which the server sends in its only `portfolio` entry or beside it. */
const convertTerms = defineRecord({
  side: text(),
  leverage: numberOrZero(),
  averagePrice: numberOrZero('active_position_avg_price'),
  /** Limit or trigger price of the opening. It can follow the order book. */
  price: numberOrZero(),
});

/** Whether the position still waits for its limit or trigger price, and the reason for its end. */
const convertOpening = defineRecord({
  ...booleanFields('is_waiting_limit', 'is_waiting_trigger'),
  reason_by: text(),
});
/** Reasons of positions that the user has cancelled before they were opened. */
export const openingCancelledReasons: ReadonlySet<unknown> = new Set(['CANCEL_LIMIT', 'CANCEL_TRIGGER']);

/** Average price of the traded pair. Calculated if the server omits it (`receivedPrice` is 0). */
const averagePriceOf = (entry: ReturnType<typeof convertEntry>, receivedPrice: number): number => {
  if (receivedPrice) return receivedPrice;
  const positionSize = SafeDecimal.sum(entry.qty_long, entry.qty_short);
  if (positionSize.isZero()) return 0;
  // `amount_long` and `amount_short` also contain the trades that closed parts of the position, with their profit or loss.
  // `amount_settle` offsets these results, so that the sum is the cost of the open part.
  const cost = SafeDecimal.sum(entry.amount_long, entry.amount_short, entry.amount_settle);
  return cost.div(positionSize).abs().toNumber();
};

/**
 * The position as users see it. For coin-margined pairs, prices and direction are inverted: if BTC costs 50,000 dollars, the exchange
 * trades dollars at 1 ÷ 50,000 BTC, and a long in BTC is a short in dollars.
 */
const displayedPositionOf = (data: Data, { base, quote }: { base: string; quote: string }) => {
  const [rawEntry = {}] = toRecordList(data.portfolio);
  const terms = convertTerms({ ...data, ...rawEntry });
  const entry = convertEntry(rawEntry);
  const tradedCoin = entry.base || base;
  const mode = futuresModeOf(tradedCoin, quote);
  const isInverted = mode === GridFuturesMode.coin_m;
  const pair = displayedPairOf(tradedCoin, quote, mode);
  const decimals = SymbolDataProvider.getSymbol(pair.base, pair.quote) ?? { precision: 2 };
  const displayed = (price: number) => Number(parsePriceForMode(price, decimals, mode));

  const tradedSize = SafeDecimal.sum(entry.qty_long, entry.qty_short);
  const averagePrice = averagePriceOf(entry, terms.averagePrice);
  const displayedSize = () => {
    if (!isInverted) return tradedSize;
    // Converts dollars to coins, as the average price is in coins per dollar. Negated, as a short in dollars is a long in the coin.
    return tradedSize.times(averagePrice).negated().toDecimalPlaces(getFuturesCoinPrecision(quote));
  };
  const isTradedShort = terms.side?.toLowerCase() === 'sell';
  return {
    pair,
    isShort: isInverted ? !isTradedShort : isTradedShort,
    leverage: terms.leverage,
    /** Negative for shorts. */
    positionSize: displayedSize().toNumber(),
    averagePrice: tradedSize.isZero() ? 0 : displayed(averagePrice),
    openingPrice: displayed(terms.price),
    liquidation: displayed(entry.maint_price),
  };
};

/** Converts the record of a futures smart trade. `pair`: that of the bot, used if the record has no position. */
export const _convertFSTOrderInfo = (data: Data, pair: { base: string; quote: string }) => {
  const { is_waiting_limit, is_waiting_trigger, reason_by } = convertOpening(data);
  return {
    ...convertFields(data),
    displayed: displayedPositionOf(data, pair),
    /** The position was never opened: it still waits for its price, or the user has cancelled it before. */
    isConditionAndNotTriggered:
      is_waiting_limit || is_waiting_trigger || openingCancelledReasons.has(reason_by),
  };
};
export type FuturesSmartTradeOrder = ReturnType<typeof _convertFSTOrderInfo>;
