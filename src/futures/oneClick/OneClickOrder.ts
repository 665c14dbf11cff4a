import { displayedPairOf } from '@/bot/read/displayedPair';
import type { Exit, Exits } from '@/futures/exits/exit';
import { parseExits, parsePartExits } from '@/futures/exits/serializeExits';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  type Data,
  enumWithDefault,
  toEnumValue,
  toNumberOrZero,
  toOptionalId,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { CustomOrderSide, oppositeOf } from '@/order/terms';
import { type ExpectedExitPrices, parseExpectedExitPrices } from './expectedExitPrices';
import { readOneClickFields } from './oneClickFields';

/** Type of one-click positions on the server, in requests and pushes. */
export const oneClickType = 'futures_lite';

interface DisplayedPair {
  base: string;
  quote: string;
  precision?: number;
}

/**
 * A one-click position: a futures position with its own margin, which the server manages as one order from its opening to its end.
 * Amounts and prices are decimal strings, undefined if the server omits them. `readOneClickFields` explains most fields. Those
 * ending in "ForUI" or "_for_ui" are displayed values: they are inverted for coin-margined pairs.
 */
export interface OneClickOrder extends Partial<ReturnType<typeof readOneClickFields>> {
  hm_order_id: string;
  /** "open" while active. */
  status: string;
  create_time: number;
  base: string;
  quote: string;
  side: CustomOrderSide;
  sideForUI: CustomOrderSide;
  /** The server's value is missing or unknown. `side` and `sideForUI` are then defaults and must not be used. */
  isSideUnknown?: boolean;
  symbolMode: GridFuturesMode;
  symbolForUI: DisplayedPair;
  priceForUI?: string;
  active_position_avg_price_for_ui?: string;
  maint_price_for_ui?: string;
  /** Closed quantity. */
  close_position?: { total_qty?: string };
  /** 0 while active. */
  strategy_quit_time?: number;
  /** Exits of the whole position and of parts, with traded prices. `wholeExitsOf` and `partExitsOf` return displayed ones. */
  exits?: Exits;
  partExits?: readonly Exit[];
  expectedExitPrices?: ExpectedExitPrices;
}

const omitUndefined = <Record extends object>(record: Record): Record =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as Record;

const knownStatuses = ['open', 'closed', 'canceled', 'cancelled', 'finished'];
/** For unknown statuses: a position is open until it has an end time. */
const statusOf = ({ status, strategy_quit_time }: Data): string => {
  const known = toEnumValue(knownStatuses, status);
  if (known !== 'unknown') return known;
  return toTimestamp(strategy_quit_time) > 0 ? 'closed' : 'open';
};

const endTimeOf = ({ strategy_quit_time }: Data): number | undefined => {
  if (strategy_quit_time === undefined) return undefined;
  // 0 means "still active", for which `toTimestamp` returns NaN.
  return toNumberOrZero(toTimestamp(strategy_quit_time));
};

/** Fields that are null after all exits have been removed. */
const nullableFields = ['tp_sl_params', 'tp_sl_params_v3'];

/** Converts a record. If the server omits unchanged fields, they are taken from `last`, the order before the update. */
const toOrder = (record: Data, last?: OneClickOrder): OneClickOrder => {
  // The server spreads the fields over three nested records, which are merged into one. A portfolio has a single entry.
  const orderData = toRecordOrEmpty(record.hm_order_data);
  const [portfolioEntry = {}] = toRecordList(orderData.portfolio);
  // `last` has the server's field names. A default side must not count as known.
  const known: Data = { ...last, side: last?.isSideUnknown ? undefined : last?.side };
  const data = [orderData, portfolioEntry, record].reduce(
    (merged, part) => mergeUpdate(merged, part, nullableFields),
    known,
  );
  const [base, quote] = [toOptionalId(data.base) ?? '', toOptionalId(data.quote) ?? ''];
  const side = enumWithDefault(CustomOrderSide, 'BUY').read(data.side);

  const symbolMode = futuresModeOf(base, quote);
  const isInverted = symbolMode === GridFuturesMode.coin_m;
  const pair = displayedPairOf(base, quote, symbolMode);
  const symbolForUI: DisplayedPair = SymbolDataProvider.getSymbol(pair.base, pair.quote) ?? pair;
  const toDisplayedPrice = (price: unknown) =>
    toOptionalText(parsePriceForMode(toOptionalText(price), symbolForUI, symbolMode));
  return omitUndefined({
    ...readOneClickFields(data),
    hm_order_id: toOptionalId(data.hm_order_id) ?? '',
    status: statusOf(data),
    create_time: toTimestamp(data.create_time),
    base,
    quote,
    side,
    sideForUI: isInverted ? oppositeOf(side) : side,
    isSideUnknown: toEnumValue(CustomOrderSide, data.side) === 'unknown',
    symbolMode,
    symbolForUI,
    priceForUI: toDisplayedPrice(data.price),
    active_position_avg_price_for_ui: toDisplayedPrice(data.active_position_avg_price),
    maint_price_for_ui: toDisplayedPrice(data.maint_price),
    close_position: data.close_position
      ? { total_qty: toOptionalText(toRecordOrEmpty(data.close_position).total_qty) }
      : undefined,
    strategy_quit_time: endTimeOf(data),
    // These fields are undefined if an update omits them. After all exits were removed, they are null, and the parsers return exits
    // without a value, or an empty list.
    exits: parseExits(data.tp_sl_params) ?? last?.exits,
    partExits: parsePartExits(data.tp_sl_params_v3) ?? last?.partExits,
    expectedExitPrices:
      parseExpectedExitPrices(data.tp_sl_params_v3, toDisplayedPrice) ?? last?.expectedExitPrices,
  });
};

/** Converts a full record from the server (API) for display (UI). */
export const transferOrderAPIToUI = (record: Data): OneClickOrder => toOrder(record);
/** Converts a push from the WebSocket (WSS), which may omit unchanged fields: see `toOrder`. */
export const transferWSSOrderAPIToUI = toOrder;
