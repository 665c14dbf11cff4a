import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { availableIn } from '@/futures/account/customAsset';
import { tierOfLeverage } from '@/futures/pair/leverageTiers';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import { type FutureUIOrderParams, ratePaidBy, sizeOf } from './futuresOrder';
import { metBy, orderFigures, type OrderFigures, type TradeTerms } from './orderFigures';
import { type BrokenTradeLimit, getBaseRange, getQuoteRange, getTradeErrorInfo } from './orderLimits';

/** What the user has chosen and typed. */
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
>;

export interface LivePrices {
  curPrice?: Numeric;
  markPrice?: Numeric;
}

export interface FilledForm {
  form: FutureUIOrderParams;
  /** Nothing until the server has told all that an order depends on. */
  figures?: OrderFigures;
  /** The most that a slider may offer, in the unit of the amount. */
  maxAmount: SafeDecimal;
  /** The same for several orders together: the pair's limits are those of one. */
  maxTogether: SafeDecimal;
  /** The limit that the typed amount breaks. */
  broken?: BrokenTradeLimit;
}

const textOf = (price?: Numeric) => (price === undefined ? undefined : new SafeDecimal(price).toFixed());

/** Joins what was typed with what is known: the form that is checked and sent, and the figures beside it. */
export const fillForm = (typed: TypedOrder, live: LivePrices, terms?: TradeTerms): FilledForm => {
  const { symbol, side, reduceOnly = false, investSide } = typed;
  const prices = { curPrice: textOf(live.curPrice), markPrice: textOf(live.markPrice) };
  const none = new SafeDecimal(0);
  if (!terms) return { form: { ...typed, ...prices }, maxAmount: none, maxTogether: none };

  const { asset, settings, tiers } = terms;
  const { leverage, marginType } = settings;
  const size = sizeOf({ ...typed, ...prices, leverage });
  const figures = orderFigures({ ...typed, ...size, pays: ratePaidBy({ ...typed, ...prices }) }, terms);
  const isBase = investSide === 'base';
  // Orders are checked as a quantity or a value, and told as they were typed.
  const canBuy = isBase
    ? figures.canBuy.toDecimalPlaces(symbol.amount)
    : figures.canBuy
        .times(size.tradePrice)
        .toDecimalPlaces(costDecimals(symbol), reduceOnly ? SafeDecimal.ROUND_UP : SafeDecimal.ROUND_DOWN);
  const asTyped = (value: SafeDecimal) =>
    investSide === 'cost' ? value.div(leverage || 1).toDecimalPlaces(costDecimals(symbol)) : value;

  const leverageConfigRow = tierOfLeverage(tiers.rows, leverage);
  const { own, other } = metBy(asset, typed);
  const held = own ?? (asset.positionMode === 'BUYSELL' ? other : undefined);
  const mark = prices.markPrice ?? prices.curPrice ?? 0;
  // What is held takes room from an order that grows it, and gives room to one that closes it first: no more than is safe.
  const heldAt =
    held === own ? SafeDecimal.max(mark, size.tradePrice) : SafeDecimal.min(mark, size.tradePrice);
  const [notional, room] = CalculateUtils.getEstNotional({
    positionMode: asset.positionMode,
    marginType,
    positionQty: held?.positionQuantity,
    reversePositionQty: other?.positionQuantity,
    invest: isBase ? size.quantity : size.value,
    investSide,
    orderSide: side,
    reduceOnly,
    precision: costDecimals(symbol),
    amountPrecision: symbol.amount,
    leverageRow: leverageConfigRow,
    markPrice: heldAt,
    esMarkPrice: size.tradePrice,
    avgMarkPrice: mark,
  });

  // What only closes a position is welcome, however large that is.
  const esNotional = figures.margin.greaterThan(0) ? notional : undefined;

  const range = isBase ? getBaseRange : getQuoteRange;
  const [, largest] = range(symbol, size.tradePrice, !size.isLimit);
  const isLimited = !reduceOnly && !Number.isNaN(Number(room));
  const together = isLimited ? SafeDecimal.min(canBuy, room) : canBuy;
  const most = reduceOnly ? canBuy : SafeDecimal.min(together, largest);
  const broken = getTradeErrorInfo({
    symbolInfo: symbol,
    reduceOnly,
    curQty: isBase ? size.quantity : size.value,
    investSide,
    esNotional,
    limits: {
      tradeCanBuy: canBuy,
      tradeCanBuyDisplay: asTyped(canBuy),
      // What closes a position and is too large goes to the market in slices.
      maxTradeLimit: reduceOnly ? canBuy : largest,
      maxTradeLimitDisplay: asTyped(largest),
      maxNotionLimit: orNaN(leverageConfigRow?.maxNotional),
    },
  });
  return {
    form: {
      ...typed,
      ...prices,
      positionMode: asset.positionMode,
      marginType,
      leverage,
      leverageConfigRow,
      riskState: asset.riskState,
      available: availableIn(asset, symbol.quote),
      canBuy: canBuy.toFixed(),
      esNotional,
    },
    figures,
    maxAmount: asTyped(most),
    maxTogether: asTyped(together),
    broken,
  };
};
