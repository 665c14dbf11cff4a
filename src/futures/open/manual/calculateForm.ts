import { availableBalanceIn } from '@/futures/account/customAsset';
import { tierOfLeverage } from '@/futures/pair/leverageTiers';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import { type FutureUIOrderParams, orderFeeTypeOf, orderSizeOf, type SizedOrder } from './futuresOrder';
import { orderFigures, type OrderFigures } from './orderFigures';
import { type BrokenTradeLimit, getTradeErrorInfo } from './orderLimitErrors';
import { maxOrderSizeOf } from './orderLimits';
import type { PricedOrder, TradeTerms } from './orderTerms';
import { positionAfterOrder } from './positionAfterOrder';
import { sizeForLimits, toEnteredUnit } from './sizeUnits';

/** The user's input. */
export type TypedOrder = Pick<
  FutureUIOrderParams,
  | 'symbol'
  | 'orderType'
  | 'side'
  | 'reduceOnly'
  | 'amount'
  | 'investSide'
  | 'price'
  | 'isPriceSuggested'
  | 'level'
  | 'ask1'
  | 'bid1'
> & {
  /** The order is only placed when the market reaches another price. */
  isTrigger?: boolean;
};

export interface LivePrices {
  curPrice?: Numeric;
  markPrice?: Numeric;
}

export interface CalculatedForm {
  form: FutureUIOrderParams;
  /** Undefined until all required server data is loaded. */
  figures?: OrderFigures;
  /** Maximum of the slider, in the unit of the amount. */
  maxAmount: SafeDecimal;
  /** Maximum total of several orders, to which the pair's limit for a single order doesn't apply. Also in the unit of the amount. */
  maxWithoutPairLimit: SafeDecimal;
  /** The limit that the entered amount exceeds. */
  broken?: BrokenTradeLimit;
}

const textOf = (price?: Numeric) => (price === undefined ? undefined : new SafeDecimal(price).toFixed());

const figuresOf = (
  order: PricedOrder & Pick<SizedOrder, 'isLimit'> & Pick<TypedOrder, 'isTrigger'>,
  terms: TradeTerms,
  currentPrice: SafeDecimal,
): OrderFigures => {
  const figures = orderFigures(order, terms);
  const isFilledImmediately = order.isLimit && !order.isTrigger && order.feeType === 'taker';
  if (!isFilledImmediately || !currentPrice.greaterThan(0)) return figures;
  // The order is filled at the market price, which decides the liquidation price. All other figures keep the limit price, as the
  // balance must cover it.
  const { liquidationPrice } = orderFigures({ ...order, tradePrice: currentPrice }, terms);
  return { ...figures, liquidationPrice };
};

/** Maximum sizes of an order, for three reasons. They are quantities if the user enters a quantity, otherwise order values. */
interface MaxSizes {
  /** Covered by the balance, or by the position that the order closes. */
  byBalance: SafeDecimal;
  /** Allowed by the leverage, which limits the position's value. NaN if that limit is unknown. */
  byLeverage: SafeDecimal;
  /** The pair's limit for a single order. */
  perOrder: SafeDecimal;
}

const maxSizesOf = (
  order: Pick<TypedOrder, 'symbol' | 'investSide' | 'reduceOnly'> &
    Pick<SizedOrder, 'tradePrice' | 'isLimit'>,
  { maxQuantity }: OrderFigures,
  byLeverage: SafeDecimal,
): MaxSizes => {
  const { symbol, investSide, reduceOnly, tradePrice, isLimit } = order;
  const isBase = investSide === 'base';
  const perOrder = maxOrderSizeOf(symbol, tradePrice, { isBase, isMarket: !isLimit });
  if (isBase) return { byBalance: maxQuantity.toDecimalPlaces(symbol.amount), byLeverage, perOrder };
  // The maximum value for closing is rounded up, so that no part of the position remains.
  const rounding = reduceOnly ? SafeDecimal.ROUND_UP : SafeDecimal.ROUND_DOWN;
  const maxValue = maxQuantity.times(tradePrice).toDecimalPlaces(costDecimals(symbol), rounding);
  return { byBalance: maxValue, byLeverage, perOrder };
};

/** Maximum size of a single order, and of several orders in total. */
const combineMaxSizes = ({ byBalance, byLeverage, perOrder }: MaxSizes, reduceOnly: boolean) => {
  // `perOrder` doesn't apply to closing orders: the exchange fills larger ones in slices.
  if (reduceOnly) return { single: byBalance, total: byBalance };
  const total = byLeverage.isNaN() ? byBalance : SafeDecimal.min(byBalance, byLeverage);
  return { single: SafeDecimal.min(total, perOrder), total };
};

/**
 * Combines user input and server data to the form that is validated and sent. Calculates the size of the order first, then its
 * costs and liquidation price (`figures`), the maximum amounts, and at last whether the input exceeds one of them (`broken`).
 * `orderCount`: number of equal orders that `input` combines.
 */
export const calculateForm = (
  input: TypedOrder,
  livePrices: LivePrices,
  terms?: TradeTerms,
  { orderCount = 1 }: { orderCount?: number } = {},
): CalculatedForm => {
  const { symbol, reduceOnly = false, investSide } = input;
  const prices = { curPrice: textOf(livePrices.curPrice), markPrice: textOf(livePrices.markPrice) };
  const zero = new SafeDecimal(0);
  if (!terms) return { form: { ...input, ...prices }, maxAmount: zero, maxWithoutPairLimit: zero };

  const { asset, settings, tiers } = terms;
  const { leverage, marginType } = settings;
  const size = orderSizeOf({ ...input, ...prices, leverage });
  const order = { ...input, ...size, feeType: orderFeeTypeOf({ ...input, ...prices }) };
  const figures = figuresOf(order, terms, new SafeDecimal(prices.curPrice ?? 0));

  const marketPrice = prices.markPrice ?? prices.curPrice ?? 0;
  const { positionValue, maxSizeByLeverage } = positionAfterOrder(order, terms, marketPrice);
  // Without margin, the order only closes a position, so the limit of the position's value doesn't apply.
  const esNotional = figures.margin.greaterThan(0) ? positionValue : undefined;
  const leverageConfigRow = tierOfLeverage(tiers.rows, leverage);

  const maxSizes = maxSizesOf(order, figures, maxSizeByLeverage);
  const maxSize = combineMaxSizes(maxSizes, reduceOnly);
  /** Converts a maximum size into the unit that the user enters, which can also be the margin ("cost"). */
  const toAmount = (limit: SafeDecimal) => {
    const amount = toEnteredUnit(limit, { investSide, leverage });
    return investSide === 'cost' ? amount.toDecimalPlaces(costDecimals(symbol)) : amount;
  };

  const broken = getTradeErrorInfo({
    symbolInfo: symbol,
    reduceOnly,
    curQty: sizeForLimits(investSide, size),
    investSide,
    esNotional,
    orderCount,
    limits: {
      tradeCanBuy: maxSizes.byBalance,
      tradeCanBuyDisplay: toAmount(maxSizes.byBalance),
      maxTradeLimit: reduceOnly ? maxSizes.byBalance : maxSizes.perOrder,
      maxTradeLimitDisplay: toAmount(maxSizes.perOrder),
      maxNotionLimit: orNaN(leverageConfigRow?.maxNotional),
    },
  });
  return {
    form: {
      ...input,
      ...prices,
      positionMode: asset.positionMode,
      marginType,
      leverage,
      leverageConfigRow,
      maxLeverage: tiers.maxLeverage,
      riskState: asset.riskState,
      available: availableBalanceIn(asset, symbol.quote),
      canBuy: maxSizes.byBalance.toFixed(),
      esNotional,
      closing: figures.closing.toFixed(),
    },
    figures,
    maxAmount: toAmount(maxSize.single),
    maxWithoutPairLimit: toAmount(maxSize.total),
    broken,
  };
};
