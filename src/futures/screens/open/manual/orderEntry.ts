import type { PlainMessageId } from '@/base/texts/translate';
import type { PriceSteps } from '@/futures/pair/gridPrices';
import type { Chase } from '@/futures/terms/bookLevel';
import type { CustomOrderSide, InvestSymbolSide } from '@/order/terms';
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
/** Order types of the form. Those of the exchange are more detailed: see `typedOrderOf`. */
export const kinds = ['market', 'limit', 'trigger', 'grid'] as const;
export type OrderKind = (typeof kinds)[number];

interface OrderKindInfo {
  title: PlainMessageId;
  about: PlainMessageId;
  prices: readonly PriceField[];
}

/** Title, explanation and price fields of each order type. */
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

/** Price fields that the form shows. */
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
