import { displayedPairOf } from '@/bot/read/futuresGridRecord';
import type { Exit, Exits } from '@/futures/exits/exit';
import { readExits, readParts } from '@/futures/exits/keptExits';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  type Data,
  dataOf,
  enumOr,
  flagOf,
  idOf,
  numberOf,
  recordsOf,
  textOf,
  timeOf,
  toEnumValue,
} from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { CustomOrderSide, oppositeOf } from '@/order/terms';

export const oneClickType = 'futures_lite';

const fields = [
  'mode',
  'price',
  'leverage',
  /** The money put in, without what was moved later. */
  'quote_invest',
  /** What the order holds now: its money, less fees, with what closed parts have brought. */
  'quote_amount',
  /** Quantities bought, and sold with a minus: together they are the position. */
  'qty_long',
  'qty_short',
  /** Money spent on purchases, with a minus, and got for sales. */
  'amount_long',
  'amount_short',
  'active_position_avg_price',
  'history_position_avg_price',
  'transfer_in',
  'transfer_out',
  'bonus_fee',
  'maint_price',
  'position_qty',
  'position_id',
  'investment_from',
  'limit_order_status',
  'reason_by',
  'slippage',
  /** What is being done at the market, step by step: `stepOf` knows the words. */
  'sub_state',
  /** The value that an opening has still to fill. */
  'open_position_remain_quote_amount',
  'tag',
  'bbo_param',
  'note',
  /** Of a copy: "copy_trade" where the copied user gets a part of its gain, and which: 0.1 is 10 %. */
  'copy_type',
  'share_ratio',
  /** What that user has got so far. */
  'given_share_profit',
] as const;
const flagNames = [
  'is_bonus',
  'is_waiting_trigger',
  'is_waiting_limit',
  'is_settling',
  'is_triggered_trailing',
  'bbo_same_side',
] as const;

interface ShownPair {
  base: string;
  quote: string;
  precision?: number;
}

/**
 * A position that the server runs as an order of its own. Money and prices are texts; what a message has not told is
 * missing. What ends in "ForUI" or "_for_ui" is how the user sees it: coin-margined pairs are shown turned over.
 */
export interface OneClickPosition
  extends
    Partial<Record<(typeof fields)[number], string>>,
    Partial<Record<(typeof flagNames)[number], boolean>> {
  hm_order_id: string;
  /** "open" while it runs. */
  status: string;
  create_time: number;
  base: string;
  quote: string;
  side: CustomOrderSide;
  sideForUI: CustomOrderSide;
  /**
   * The server hasn't told its side, or by an unknown word: `side` and `sideForUI` are then only assumed, and mustn't be used.
   */
  isSideUnknown?: boolean;
  symbolMode: GridFuturesMode;
  symbolForUI: ShownPair;
  priceForUI?: string;
  active_position_avg_price_for_ui?: string;
  maint_price_for_ui?: string;
  close_position?: { total_qty?: string };
  /** 0 while it runs. */
  strategy_quit_time?: number;
  /** What closes all of it, and what closes parts, as the pair is traded: `wholeExitsOf` and `partExitsOf` show them. */
  exits?: Exits;
  partExits?: readonly Exit[];
}

const told = <Record extends object>(record: Record): Record =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as Record;

const states = ['open', 'closed', 'canceled', 'cancelled', 'finished'];
/** Whatever else its state is called, a position runs until its end has a time. */
const stateOf = ({ status, strategy_quit_time }: Data): string => {
  const known = toEnumValue(states, status);
  if (known !== 'unknown') return known;
  return timeOf(strategy_quit_time) > 0 ? 'closed' : 'open';
};

/** What closes a position, and is told as null once it was taken back. */
const takenBack = ['tp_sl_params', 'tp_sl_params_v3'];

const toOrder = (record: Data, last?: OneClickPosition): OneClickPosition => {
  const inner = dataOf(record.hm_order_data);
  const [leg = {}] = recordsOf(inner.portfolio);
  // What is known bears the servers' names. A side that was only assumed isn't known.
  const known: Data = { ...last, side: last?.isSideUnknown ? undefined : last?.side };
  const data = [inner, leg, record].reduce((sum, part) => mergeUpdate(sum, part, takenBack), known);
  const [base, quote] = [idOf(data.base) ?? '', idOf(data.quote) ?? ''];
  const side = enumOr(CustomOrderSide, 'BUY').read(data.side);

  const symbolMode = futuresModeOf(base, quote);
  const isInverted = symbolMode === GridFuturesMode.coin_m;
  const pair = displayedPairOf(base, quote, symbolMode);
  const symbolForUI: ShownPair = SymbolDataProvider.getSymbol(pair.base, pair.quote) ?? pair;
  const toShown = (price: unknown) => textOf(parsePriceForMode(textOf(price), symbolForUI, symbolMode));
  return told({
    ...Object.fromEntries(fields.map((name) => [name, textOf(data[name])])),
    ...Object.fromEntries(
      flagNames.map((name) => [name, data[name] === undefined ? undefined : flagOf(data[name])]),
    ),
    hm_order_id: idOf(data.hm_order_id) ?? '',
    status: stateOf(data),
    create_time: timeOf(data.create_time),
    base,
    quote,
    side,
    sideForUI: isInverted ? oppositeOf(side) : side,
    isSideUnknown: toEnumValue(CustomOrderSide, data.side) === 'unknown',
    symbolMode,
    symbolForUI,
    priceForUI: toShown(data.price),
    active_position_avg_price_for_ui: toShown(data.active_position_avg_price),
    maint_price_for_ui: toShown(data.maint_price),
    close_position: data.close_position
      ? { total_qty: textOf(dataOf(data.close_position).total_qty) }
      : undefined,
    strategy_quit_time:
      data.strategy_quit_time === undefined ? undefined : numberOf(timeOf(data.strategy_quit_time)),
    exits: readExits(data.tp_sl_params) ?? last?.exits,
    partExits: readParts(data.tp_sl_params_v3) ?? last?.partExits,
  });
};

/** Answers and messages hold the same record; a message may leave out what has not changed, and is read over the `last` one. */
export const transferOrderAPIToUI = (record: Data): OneClickPosition => toOrder(record);
export const transferWSSOrderAPIToUI = toOrder;
