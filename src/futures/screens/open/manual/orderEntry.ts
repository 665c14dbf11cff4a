import type { PlainMessageId } from '@/base/texts/translate';
import type { TypedOrder } from '@/futures/open/manual/calculateForm';
import type { PriceSteps } from '@/futures/pair/gridPrices';
import type { OrderTemplate } from '@/futures/pair/orderTemplate';
import type { BookLevel, Chase } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderSide, CustomOrderType, InvestSymbolSide } from '@/order/terms';
import type { TriggerPriceType } from '@/order/triggerTerms';

/**
 * State of the form for manual futures orders. Includes fields that the selected order type doesn't use. The kind `grid` is a split
 * order: several limit orders within a price range.
 */
export interface EnteredFields {
  kind: OrderKind;
  side: CustomOrderSide;
  /** The order only reduces a position. */
  isClosing: boolean;
  /** Unit of the amount: base coin (`base`), order value (`quote`), or margin (`cost`). */
  investSide: InvestSymbolSide;
  /**
   * Unit of an amount that the user has selected with the slider to close a position: always the base coin. Replaces `investSide`
   * until the amount is cleared.
   */
  sliderUnit?: 'base';
  amount: string;
  /** Selected fraction of the maximum amount; 0 if the amount was typed. */
  share: number;
  price: string;
  triggerPrice: string;
  /** The price that a trigger watches. Defaults to the last choice. */
  triggerPriceType?: TriggerPriceType;
  /** Price range of a split order, and the number of its parts. */
  low: string;
  high: string;
  count: string;
  /** Distribution of the prices of a split order. */
  steps: PriceSteps;
  isPostOnly: boolean;
  /** The trigger places a limit order instead of a market order. */
  isThenLimit: boolean;
  /** The order includes a take-profit and stop-loss. Defaults to the last choice. */
  hasExits?: boolean;
  /** Whether the order follows its order book level, and up to which distance. */
  chase: Chase;
  /** Fields in which the user has entered a price: the order book no longer suggests one for them. */
  chosenPrices: readonly PriceField[];
  /** The order was sent and the form is unchanged since: errors in it are hidden. */
  isSent: boolean;
}

/** The form's state including the defaults. */
export type OrderEntry = EnteredFields & Required<Pick<EnteredFields, 'triggerPriceType' | 'hasExits'>>;

/** A stable callback, so that memoized fields aren't rendered for each change. */
export type ChangeEntry = (part: Partial<OrderEntry>) => void;

/** Clears the amount after changes that give it another meaning, such as another side or a split order. */
export const withoutAmount = { amount: '', share: 0, sliderUnit: undefined } satisfies Partial<OrderEntry>;

export type PriceField = 'price' | 'triggerPrice' | 'low' | 'high';
export const kinds = ['market', 'limit', 'trigger', 'grid'] as const;
export type OrderKind = (typeof kinds)[number];

/** Texts for the prices that a trigger can watch. */
export const watchedNames = {
  LASTPRICE: 'tp_sl_latest',
  MARKPRICE: 'tp_sl_mark',
} as const satisfies Record<TriggerPriceType, PlainMessageId>;

export const stepNames = {
  arithmetic: 'grid_arithmetic_short',
  geometric: 'grid_geometric_short',
} as const satisfies Record<PriceSteps, PlainMessageId>;

interface OrderKindInfo {
  title: PlainMessageId;
  about: PlainMessageId;
  prices: readonly PriceField[];
}

/** Order types in the order of the menu, with the price fields that each needs. */
export const orderKinds: Record<OrderKind, OrderKindInfo> = {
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
}: Pick<EnteredFields, 'kind' | 'isThenLimit'>): readonly PriceField[] =>
  kind === 'trigger' && isThenLimit ? ['triggerPrice', 'price'] : orderKinds[kind].prices;

/** Fields that keep their values when the user selects another pair. The order type does, too, as it is a preference. */
export const fieldsForNextPair = [
  'side',
  'isClosing',
  'investSide',
  'steps',
  'triggerPriceType',
  'isPostOnly',
  'isThenLimit',
  'hasExits',
] as const satisfies readonly (keyof EnteredFields)[];

export const emptyEntry = (kind: OrderKind): EnteredFields => ({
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

/**
 * Applies an order template from another page. Clears the amount and keeps fields that the template lacks, except for the range
 * and number of a split order. The order book doesn't replace the prices of the template.
 *
 * `template.orderType` selects the order type in the form. `template.type` only selects its variant: "POST" makes a limit order
 * post-only, and "LIMIT" makes a trigger place a limit order.
 */
export const entryFrom = (template: OrderTemplate, last: EnteredFields): EnteredFields => {
  const kind = template.orderType ?? last.kind;
  const result: EnteredFields = {
    ...last,
    kind,
    side: template.side ?? last.side,
    ...withoutAmount,
    chosenPrices: ['price', 'triggerPrice'],
    isSent: false,
  };
  if (template.tpsl) result.hasExits = true;
  const price = template.price ?? last.price;
  if (kind === 'limit') return { ...result, price, isPostOnly: template.type === 'POST' };
  if (kind === 'trigger')
    return {
      ...result,
      price,
      triggerPrice: template.trigger_price ?? last.triggerPrice,
      triggerPriceType: template.trigger_price_type ?? last.triggerPriceType,
      isThenLimit: template.type === 'LIMIT',
    };
  if (kind === 'market') return result;
  const {
    grid_low: low = '',
    grid_high: high = '',
    grid_count: count = '',
    grid_type: steps = last.steps,
  } = template;
  return { ...result, low, high, count: String(count), steps };
};

/** For calculations. Trigger and split orders count as limit orders, as they have their own price: see `priceOf`. */
const orderTypeOf = ({ kind, isPostOnly, investSide }: EnteredFields): CustomOrderType => {
  // `MARKET_QTY` takes a quantity, `MARKET` a value.
  if (kind === 'market') return investSide === 'base' ? 'MARKET_QTY' : 'MARKET';
  return kind === 'limit' && isPostOnly ? 'POST' : 'LIMIT';
};

const priceOf = ({ kind, isThenLimit, price, triggerPrice, high }: EnteredFields): string | undefined => {
  if (kind === 'market') return undefined;
  if (kind === 'grid') return high;
  return kind === 'trigger' && !isThenLimit ? triggerPrice : price;
};

/** Whether the order's price is still the one suggested by the order book. */
const isSuggested = ({ kind, isThenLimit, chosenPrices }: EnteredFields): boolean => {
  if (kind !== 'limit' && kind !== 'trigger') return false;
  // The last field is the price at which the order trades.
  const field = priceFieldsOf({ kind, isThenLimit }).at(-1);
  return field !== undefined && !chosenPrices.includes(field);
};

/** Calculates a trigger order at its later trade price, and a split order at its highest price. */
export const typedOrderOf = (
  entry: EnteredFields,
  symbol: ExchangeSymbol,
  level?: BookLevel,
): TypedOrder => ({
  symbol,
  orderType: orderTypeOf(entry),
  side: entry.side,
  reduceOnly: entry.isClosing,
  amount: entry.amount,
  investSide: entry.investSide,
  price: priceOf(entry),
  isPriceSuggested: isSuggested(entry),
  isTrigger: entry.kind === 'trigger',
  level,
});

/** The first price of the range that the market reaches. Exits are active from there. */
export const firstPriceOf = ({ side, low, high }: EnteredFields): string => (side === 'BUY' ? high : low);

type SideTexts = Record<CustomOrderSide, PlainMessageId>;

const sideTexts = {
  oneWay: { BUY: 'futures_trade_buy', SELL: 'futures_trade_sell' },
  open: { BUY: 'open_long', SELL: 'open_short' },
  // Selling closes a long position.
  close: { SELL: 'close_long', BUY: 'close_short' },
} as const satisfies Record<string, SideTexts>;

export const sideTextsOf = ({ isHedge, isClosing }: Record<'isHedge' | 'isClosing', boolean>): SideTexts => {
  if (!isHedge) return sideTexts.oneWay;
  return isClosing ? sideTexts.close : sideTexts.open;
};
