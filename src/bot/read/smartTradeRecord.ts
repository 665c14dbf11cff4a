import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  booleanFields,
  calculatedLaterFields,
  type Data,
  defineRecord,
  flag,
  list,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  text,
} from '@/network/answer/fields';
import { convertEntry, displayedPositionOf } from './smartTradePosition';

// Reads the server's record of a futures smart trade ("FST"): a position that a bot opens, monitors and closes. The
// `calculatedLaterFields` depend on the current price: they are 0 until `calcGridOrderProfit` sets them.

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

/** Reasons for the end of positions that the user has cancelled before they were opened. */
export const openingCancelledReasons: ReadonlySet<unknown> = new Set(['CANCEL_LIMIT', 'CANCEL_TRIGGER']);

const convertOpening = defineRecord({
  ...booleanFields('is_waiting_limit', 'is_waiting_trigger'),
  reason_by: text(),
});
/** The position still waits for its limit or trigger price, or the user has cancelled it before that was reached. */
const wasNeverOpened = (data: Data): boolean => {
  const { is_waiting_limit, is_waiting_trigger, reason_by } = convertOpening(data);
  const isWaiting = is_waiting_limit || is_waiting_trigger;
  const isCancelled = openingCancelledReasons.has(reason_by);
  return isWaiting || isCancelled;
};

/** Converts the record of a futures smart trade. `pair`: that of the bot. */
export const _convertFSTOrderInfo = (data: Data, pair: { base: string; quote: string }) => ({
  ...convertFields(data),
  displayed: displayedPositionOf(data, pair),
  // Despite the name, also true for a cancelled opening: there was no position either.
  isConditionAndNotTriggered: wasNeverOpened(data),
});
export type FuturesSmartTradeOrder = ReturnType<typeof _convertFSTOrderInfo>;
