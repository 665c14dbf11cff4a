import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { availableBalanceIn } from '@/futures/account/customAsset';
import { tierOfLeverage } from '@/futures/pair/leverageTiers';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import { affectedPositions } from './affectedPositions';
import { type FutureUIOrderParams, orderFeeTypeOf, orderSizeOf, type SizedOrder } from './futuresOrder';
import { orderFigures, type OrderFigures } from './orderFigures';
import { type BrokenTradeLimit, getTradeErrorInfo, maxOrderSizeOf } from './orderLimits';
import type { TradeTerms } from './orderTerms';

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
  /** Maximum for several orders in total. The pair's limit for a single order doesn't apply. */
  maxTogether: SafeDecimal;
  /** The limit that the entered amount exceeds. */
  broken?: BrokenTradeLimit;
}

const textOf = (price?: Numeric) => (price === undefined ? undefined : new SafeDecimal(price).toFixed());

/**
 * Value of the position after the order, and how much more its leverage allows (`room`): a quantity if the user enters one, or
 * else a value.
 */
const positionAfter = (
  { symbol, side, reduceOnly = false, investSide }: TypedOrder,
  { tradePrice, quantity, value }: SizedOrder,
  { terms, markPrice }: { terms: TradeTerms; markPrice: Numeric },
) => {
  const { asset, settings, tiers } = terms;
  // `own`: the position that the order increases. `other`: the opposite one, which it closes first in one-way mode (`BUYSELL`).
  const { own, other } = affectedPositions(asset, { symbol, side, reduceOnly });
  const affectedPosition = own ?? (asset.positionMode === 'BUYSELL' ? other : undefined);
  // A position in the same direction reduces the allowed size, so it is valued at the higher price. An opposite one increases the
  // allowed size, so it is valued at the lower price. So the result is rather too low than too high.
  const positionPrice =
    affectedPosition === own
      ? SafeDecimal.max(markPrice, tradePrice)
      : SafeDecimal.min(markPrice, tradePrice);
  const [positionValue, room] = CalculateUtils.getEstNotional({
    positionMode: asset.positionMode,
    marginType: settings.marginType,
    positionQty: affectedPosition?.positionQuantity,
    // Counts in hedge mode with cross margin only.
    reversePositionQty: other?.positionQuantity,
    invest: investSide === 'base' ? quantity : value,
    investSide,
    orderSide: side,
    reduceOnly,
    precision: costDecimals(symbol),
    amountPrecision: symbol.amount,
    leverageRow: tierOfLeverage(tiers.rows, settings.leverage),
    // Despite their names, these are the prices of the existing position, of the order, and of the market.
    markPrice: positionPrice,
    esMarkPrice: tradePrice,
    avgMarkPrice: markPrice,
  });
  return { positionValue, room };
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
  orderCount = 1,
): CalculatedForm => {
  const { symbol, reduceOnly = false, investSide } = input;
  const prices = { curPrice: textOf(livePrices.curPrice), markPrice: textOf(livePrices.markPrice) };
  const zero = new SafeDecimal(0);
  if (!terms) return { form: { ...input, ...prices }, maxAmount: zero, maxTogether: zero };

  const { asset, settings, tiers } = terms;
  const { leverage, marginType } = settings;
  const size = orderSizeOf({ ...input, ...prices, leverage });
  const order = { ...input, ...size, feeType: orderFeeTypeOf({ ...input, ...prices }) };
  const figures = orderFigures(order, terms);
  const currentPrice = new SafeDecimal(prices.curPrice ?? 0);
  // A limit order whose price is already reached trades at the market price, which decides the liquidation price. All other figures
  // keep the limit price, as the balance must cover it.
  if (size.isLimit && !input.isTrigger && order.feeType === 'taker' && currentPrice.greaterThan(0))
    figures.liquidationPrice = orderFigures({ ...order, tradePrice: currentPrice }, terms).liquidationPrice;
  const isBase = investSide === 'base';
  // Maximum for purchases and sales: in the base coin, or else as a value. Input as margin ("cost") is validated as a value, too.
  // The maximum for closing is rounded up, so that no part of the position remains.
  const canBuy = isBase
    ? figures.maxQuantity.toDecimalPlaces(symbol.amount)
    : figures.maxQuantity
        .times(size.tradePrice)
        .toDecimalPlaces(costDecimals(symbol), reduceOnly ? SafeDecimal.ROUND_UP : SafeDecimal.ROUND_DOWN);
  const toInputUnit = (value: SafeDecimal) =>
    investSide === 'cost' ? value.div(leverage || 1).toDecimalPlaces(costDecimals(symbol)) : value;

  const leverageConfigRow = tierOfLeverage(tiers.rows, leverage);
  const { positionValue, room } = positionAfter(input, size, {
    terms,
    markPrice: prices.markPrice ?? prices.curPrice ?? 0,
  });
  // Estimated value of the position after the order. Without margin, the order only closes a position, so no maximum applies.
  const esNotional = figures.margin.greaterThan(0) ? positionValue : undefined;

  // Three maximums: `canBuy` for the balance, `room` for the position at this leverage, and `maxOrderSize` for a single order.
  const maxOrderSize = maxOrderSizeOf(symbol, size.tradePrice, { isBase, isMarket: !size.isLimit });
  const isLimited = !reduceOnly && !Number.isNaN(Number(room));
  const maxTotal = isLimited ? SafeDecimal.min(canBuy, room) : canBuy;
  const maxOrder = reduceOnly ? canBuy : SafeDecimal.min(maxTotal, maxOrderSize);
  const broken = getTradeErrorInfo({
    symbolInfo: symbol,
    reduceOnly,
    curQty: isBase ? size.quantity : size.value,
    investSide,
    esNotional,
    orderCount,
    limits: {
      // In base coin or as a value, like `curQty`. Texts show the `…Display` limits, which are in the unit of the input.
      tradeCanBuy: canBuy,
      tradeCanBuyDisplay: toInputUnit(canBuy),
      // Closing orders above the limit are sent to the market in slices.
      maxTradeLimit: reduceOnly ? canBuy : maxOrderSize,
      maxTradeLimitDisplay: toInputUnit(maxOrderSize),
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
      canBuy: canBuy.toFixed(),
      esNotional,
      closing: figures.closing.toFixed(),
    },
    figures,
    maxAmount: toInputUnit(maxOrder),
    maxTogether: toInputUnit(maxTotal),
    broken,
  };
};
