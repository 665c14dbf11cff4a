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

const convertTerms = defineRecord({
  side: text(),
  leverage: numberOrZero(),
  averagePrice: numberOrZero('active_position_avg_price'),
  /** Limit or trigger price of the opening. It can follow the order book. */
  price: numberOrZero(),
});

/** Reasons for the end of positions that the user has cancelled before they were opened. */
export const openingCancelledReasons: ReadonlySet<unknown> = new Set(['CANCEL_LIMIT', 'CANCEL_TRIGGER']);

const convertOpening = defineRecord({
  ...booleanFields('is_waiting_limit', 'is_waiting_trigger'),
  reason_by: text(),
});
/** The position still waits for its limit or trigger price, or the user has cancelled it before that was reached. */
const wasNeverOpened = (data: Data): boolean => {
  const { is_waiting_limit, is_waiting_trigger, reason_by } = convertOpening(data);
  return is_waiting_limit || is_waiting_trigger || openingCancelledReasons.has(reason_by);
};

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

/**
 * The position as users see it. For coin-margined pairs, prices and direction are inverted: if BTC costs 50,000 dollars, the exchange
 * trades dollars at 1 ÷ 50,000 BTC, and a long in BTC is a short in dollars.
 */
const displayedPositionOf = (data: Data, { base, quote }: { base: string; quote: string }) => {
  // There is only one entry. The server sends the terms of the position in it or beside it.
  const [rawEntry = {}] = toRecordList(data.portfolio);
  const entry = convertEntry(rawEntry);
  const terms = convertTerms({ ...data, ...rawEntry });
  const tradedCoin = entry.base || base;
  const mode = futuresModeOf(tradedCoin, quote);
  const isInverted = mode === GridFuturesMode.coin_m;
  const pair = displayedPairOf(tradedCoin, quote, mode);
  const decimals = SymbolDataProvider.getSymbol(pair.base, pair.quote) ?? { precision: 2 };
  const displayedPrice = (price: number) => Number(parsePriceForMode(price, decimals, mode));

  const tradedSize = SafeDecimal.sum(entry.qty_long, entry.qty_short);
  const averagePrice = averagePriceOf(entry, terms.averagePrice);
  const displayedSize = () => {
    if (!isInverted) return tradedSize;
    // A short of 50,000 dollars at 1 ÷ 50,000 BTC is displayed as a long of 1 BTC.
    return tradedSize.times(averagePrice).negated().toDecimalPlaces(getFuturesCoinPrecision(quote));
  };
  const isTradedShort = terms.side?.toLowerCase() === 'sell';
  return {
    pair,
    isShort: isInverted ? !isTradedShort : isTradedShort,
    leverage: terms.leverage,
    /** Negative for shorts. */
    positionSize: displayedSize().toNumber(),
    averagePrice: tradedSize.isZero() ? 0 : displayedPrice(averagePrice),
    openingPrice: displayedPrice(terms.price),
    liquidation: displayedPrice(entry.maint_price),
  };
};

/** Converts the record of a futures smart trade. `pair`: that of the bot, used if the record has no position. */
export const _convertFSTOrderInfo = (data: Data, pair: { base: string; quote: string }) => ({
  ...convertFields(data),
  displayed: displayedPositionOf(data, pair),
  // The records of other bots have a field with this name, too, so that all can be read in the same way.
  isConditionAndNotTriggered: wasNeverOpened(data),
});
export type FuturesSmartTradeOrder = ReturnType<typeof _convertFSTOrderInfo>;
