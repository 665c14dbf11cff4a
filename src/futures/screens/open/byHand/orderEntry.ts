import type { PlainMessageId } from '@/base/texts/translate';
import type { TypedOrder } from '@/futures/open/byHand/fillForm';
import type { PriceSteps } from '@/futures/pair/gridPrices';
import type { OrderTemplate } from '@/futures/pair/orderTemplate';
import type { BookLevel, Chase } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderSide, CustomOrderType, InvestSymbolSide } from '@/order/terms';
import type { TriggerPriceType } from '@/order/triggerTerms';

/** What the form holds: all that was typed or chosen, whatever the order type needs of it. */
export interface TypedEntry {
  kind: OrderKind;
  side: CustomOrderSide;
  isClosing: boolean;
  investSide: InvestSymbolSide;
  amount: string;
  /** Of the most that can be traded, where the amount was chosen like that. */
  share: number;
  price: string;
  triggerPrice: string;
  /** The price that a trigger watches; the one that was chosen last without it. */
  triggerPriceType?: TriggerPriceType;
  low: string;
  high: string;
  count: string;
  /** How the prices of a split order lie apart. */
  steps: PriceSteps;
  isPostOnly: boolean;
  /** What a trigger places: a limit order, or one at the market price. */
  isThenLimit: boolean;
  /** Whether the order brings a take-profit and a stop-loss along; as was chosen last without it. */
  hasExits?: boolean;
  /** Where the book gives the price. */
  chase: Chase;
  /** The user has given a price: the book no longer suggests one. */
  chosenPrices: readonly PriceField[];
  /** The order has gone out, and nothing was touched since: what stays in the form is no mistake of the user's. */
  isSent: boolean;
}

/** The same, with what the user chose last where nothing else was said. */
export type OrderEntry = TypedEntry & Required<Pick<TypedEntry, 'triggerPriceType' | 'hasExits'>>;

/** Stays the same function, so that what doesn't show a change need not be drawn for it. */
export type ChangeEntry = (part: Partial<OrderEntry>) => void;

/** Empties the amount, where it would mean something else after a change: to sell in place of buying, or to split. */
export const withoutAmount = { amount: '', share: 0 } satisfies Partial<OrderEntry>;

export type PriceField = 'price' | 'triggerPrice' | 'low' | 'high';
export const kinds = ['market', 'limit', 'trigger', 'grid'] as const;
export type OrderKind = (typeof kinds)[number];

/** The prices that a trigger can watch. */
export const watchedNames = {
  LASTPRICE: 'tp_sl_latest',
  MARKPRICE: 'tp_sl_mark',
} as const satisfies Record<TriggerPriceType, PlainMessageId>;

export const stepNames = {
  arithmetic: 'grid_arithmetic_short',
  geometric: 'grid_geometric_short',
} as const satisfies Record<PriceSteps, PlainMessageId>;

interface Kind {
  title: PlainMessageId;
  about: PlainMessageId;
  prices: readonly PriceField[];
}

/** The order types in the order of their list, each with the prices that it asks for. */
export const orderKinds: Record<OrderKind, Kind> = {
  market: { title: 'word_market', about: 'sf_order_type_desc_market', prices: [] },
  limit: { title: 'futures_type_limit', about: 'sf_order_type_desc_limit', prices: ['price'] },
  trigger: {
    title: 'futures_type_trigger',
    about: 'futures_order_type_desc_triggers',
    prices: ['triggerPrice'],
  },
  grid: { title: 'trade_separate_buy_sell', about: 'futures_separate_desc', prices: ['low', 'high'] },
};

export const priceFieldsOf = ({
  kind,
  isThenLimit,
}: Pick<TypedEntry, 'kind' | 'isThenLimit'>): readonly PriceField[] =>
  kind === 'trigger' && isThenLimit ? ['triggerPrice', 'price'] : orderKinds[kind].prices;

export const emptyEntry = (kind: OrderKind): TypedEntry => ({
  kind,
  side: 'BUY',
  isClosing: false,
  investSide: 'quote',
  amount: '',
  share: 0,
  price: '',
  triggerPrice: '',
  low: '',
  high: '',
  count: '',
  steps: 'arithmetic',
  isPostOnly: false,
  isThenLimit: false,
  chase: { isOn: false, distance: '1', unit: 'percent' },
  chosenPrices: [],
  isSent: false,
});

/** What another page has handed over. What it doesn't say stays; a price that it gives is not the book's to change. */
export const entryFrom = (given: OrderTemplate, last: TypedEntry): TypedEntry => {
  const kind = given.orderType ?? last.kind;
  const taken: TypedEntry = {
    ...last,
    kind,
    side: given.side ?? last.side,
    amount: '',
    share: 0,
    chosenPrices: ['price', 'triggerPrice'],
    isSent: false,
  };
  if (given.tpsl) taken.hasExits = true;
  const price = given.price ?? last.price;
  if (kind === 'limit') return { ...taken, price, isPostOnly: given.type === 'POST' };
  if (kind === 'trigger')
    return {
      ...taken,
      price,
      triggerPrice: given.trigger_price ?? last.triggerPrice,
      triggerPriceType: given.trigger_price_type ?? last.triggerPriceType,
      isThenLimit: given.type === 'LIMIT',
    };
  if (kind === 'market') return taken;
  const {
    grid_low: low = '',
    grid_high: high = '',
    grid_count: count = '',
    grid_type: steps = last.steps,
  } = given;
  return { ...taken, low, high, count: String(count), steps };
};

const orderTypeOf = ({ kind, isPostOnly, investSide }: TypedEntry): CustomOrderType => {
  if (kind === 'market') return investSide === 'base' ? 'MARKET_QTY' : 'MARKET';
  return kind === 'limit' && isPostOnly ? 'POST' : 'LIMIT';
};

const priceOf = ({ kind, isThenLimit, price, triggerPrice, high }: TypedEntry): string | undefined => {
  if (kind === 'market') return undefined;
  if (kind === 'grid') return high;
  return kind === 'trigger' && !isThenLimit ? triggerPrice : price;
};

/** Whether the price that an order waits for is still the one of the book. */
const isSuggested = ({ kind, isThenLimit, chosenPrices }: TypedEntry): boolean => {
  const [field] = priceFieldsOf({ kind, isThenLimit }).toReversed();
  return (kind === 'limit' || kind === 'trigger') && field !== undefined && !chosenPrices.includes(field);
};

/** A trigger order is reckoned at the price at which it will trade, a split one at its dearest. */
export const typedOrderOf = (entry: TypedEntry, symbol: ExchangeSymbol, level?: BookLevel): TypedOrder => ({
  symbol,
  orderType: orderTypeOf(entry),
  side: entry.side,
  reduceOnly: entry.isClosing,
  amount: entry.amount,
  investSide: entry.investSide,
  price: priceOf(entry),
  isPriceSuggested: isSuggested(entry),
  level,
});

/** The first price of a range that is reached: there its take-profit and stop-loss begin to watch. */
export const firstPriceOf = ({ side, low, high }: TypedEntry): string => (side === 'BUY' ? high : low);

type SideTexts = Record<CustomOrderSide, PlainMessageId>;

const sideTexts = {
  oneWay: { BUY: 'futures_trade_buy', SELL: 'futures_trade_sell' },
  open: { BUY: 'open_long', SELL: 'open_short' },
  // Whoever closes a long position sells it.
  close: { SELL: 'close_long', BUY: 'close_short' },
} as const satisfies Record<string, SideTexts>;

export const sideTextsOf = (isHedge: boolean, isClosing: boolean): SideTexts =>
  sideTexts[!isHedge ? 'oneWay' : isClosing ? 'close' : 'open'];
