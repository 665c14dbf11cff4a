import { displayedPairOf } from '@/bot/read/displayedPair';
import type { Exit, Exits } from '@/futures/exits/exit';
import { parseExits, parsePartExits } from '@/futures/exits/serializeExits';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  type Data,
  defineRecord,
  enumWithDefault,
  type Field,
  flag,
  optional,
  texts,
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

export const oneClickType = 'futures_lite';

/** The server omits it if there was no transfer, or sends 0. */
const optionalSum: Field<string | undefined> = {
  read: (value) => (Number(value) === 0 ? undefined : toOptionalText(value)),
};

/** Server fields that are copied, whether the order, its `hm_order_data` or its `portfolio` contains them. */
const readFields = defineRecord({
  ...texts(
    /** How the position was opened: a `OneClickOrderMode`. */
    'mode',
    /** Limit or trigger price of the opening, depending on `mode`. */
    'price',
    'leverage',
    /** Invested amount, without later margin transfers. */
    'quote_invest',
    /** Set if the exchange provides the funds, for prop trading. */
    'investment_from',
    /** Set if an order book level sets the price: see `bboTiers`. */
    'tag',
    'bbo_param',
    /** For copied positions: "copy_trade" if the leader gets a share of the profit, and that share: 0.1 is 10 %. */
    'copy_type',
    'share_ratio',
  ),
  /** Margin added and withdrawn since the opening. */
  transfer_in: optionalSum,
  transfer_out: optionalSum,
  /** A bonus of the exchange paid the investment. */
  is_bonus: flag(),
  bbo_same_side: flag(),
  ...texts(
    /** Current balance of the order: the investment less fees, plus the profit of closed parts. */
    'quote_amount',
    /** Quantities bought (positive) and sold (negative). Their sum is the position. */
    'qty_long',
    'qty_short',
    /** Amounts paid for purchases (negative) and received for sales (positive). */
    'amount_long',
    'amount_short',
    /** Average opening price of an open position, and of an ended one. */
    'active_position_avg_price',
    'history_position_avg_price',
    /** Counts as invested when the profit of an ended position is calculated. */
    'bonus_fee',
    /** Liquidation price. 0 or less if the position can't be liquidated. */
    'maint_price',
    /** Size of the position, also positive for short ones. */
    'position_qty',
    'position_id',
    /** How far the opening order is filled: Waiting, PartialFilled or Filled. */
    'limit_order_status',
    /** Why the position ended, such as TAKEOVER after a liquidation. */
    'reason_by',
    /** Maximum slippage of the market order in progress, as a fraction of the price. */
    'slippage',
    /** Step of a market order in progress: see `marketStepOf`. */
    'sub_state',
    /** Value of the opening that is not filled yet. */
    'open_position_remain_quote_amount',
    /** Profit already paid to the leader. */
    'given_share_profit',
    'note',
  ),
  is_waiting_trigger: optional(flag()),
  is_waiting_limit: optional(flag()),
  /** The position has ended, but its final profit is not known yet. */
  is_settling: optional(flag()),
  /** A trailing exit has reached its activation, and follows the price. */
  is_triggered_trailing: optional(flag()),
});

interface DisplayedPair {
  base: string;
  quote: string;
  precision?: number;
}

/**
 * A position that the server manages as an order. Amounts and prices are decimal strings, undefined if the server omits them.
 * Fields ending in "ForUI" or "_for_ui" are displayed values: they are inverted for coin-margined pairs.
 */
export interface OneClickOrder extends Partial<ReturnType<typeof readFields>> {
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

/** Fields that are null after all exits have been removed. */
const nullableFields = ['tp_sl_params', 'tp_sl_params_v3'];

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
    ...readFields(data),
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
    strategy_quit_time:
      data.strategy_quit_time === undefined
        ? undefined
        : toNumberOrZero(toTimestamp(data.strategy_quit_time)),
    exits: parseExits(data.tp_sl_params) ?? last?.exits,
    partExits: parsePartExits(data.tp_sl_params_v3) ?? last?.partExits,
    expectedExitPrices:
      parseExpectedExitPrices(data.tp_sl_params_v3, toDisplayedPrice) ?? last?.expectedExitPrices,
  });
};

/** Converts a full record. */
export const transferOrderAPIToUI = (record: Data): OneClickOrder => toOrder(record);
/** Converts a push, which may omit unchanged fields: they are taken from `last`. */
export const transferWSSOrderAPIToUI = toOrder;
