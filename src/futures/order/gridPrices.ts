import { getPriceInterverArr } from '@/base/trade/gridLines';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { InvestSymbolSide } from '../terms/orders';
import { TradeValidator, costDecimals } from './TradeValidator';

export type PriceSteps = 'arithmetic' | 'geometric';

const isMissing = (value?: Numeric) => new SafeDecimal(value).isZero();

/** What is still missing of a price range: the texts' ids. */
const checkRequiredParamsEmpty = (high?: Numeric, low?: Numeric, count?: Numeric) => {
  const missing = [isMissing(low) && 'grid_order_low', isMissing(high) && 'grid_order_high'] as const;
  return [...missing, isMissing(count) && ('gird_row_count' as const)].filter((id) => id !== false);
};

export const GridUtils = { checkRequiredParamsEmpty, getPriceInterverArr };

/** To the decimals of the pair's prices; those of coin-margined pairs are shown the other way round and stay exact. */
export const cutPrice = (price: SafeDecimal, symbol: ExchangeSymbol): SafeDecimal =>
  SymbolUtils.isFuturesCMSymbol(symbol)
    ? price.toSignificantDigits(12)
    : price.toDecimalPlaces(symbol.precision, SafeDecimal.ROUND_HALF_UP);

/** The smallest amount that an order may have, as it is typed. */
export const getLimitTradeMin = (
  investSide: InvestSymbolSide,
  symbol: ExchangeSymbol,
  price: Numeric,
  leverage: Numeric,
  reduceOnly = false,
): string => {
  if (isMissing(price) || !new SafeDecimal(price).isFinite()) return '0';
  const [min] = TradeValidator.getLimitQtyRange(symbol, price, reduceOnly);
  // What is sent is a quantity with the pair's decimals.
  const quantity = min.toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_CEIL);
  if (investSide === 'base') return quantity.toFixed();
  const value = quantity.times(price).div(investSide === 'cost' ? leverage : 1);
  return value.toDecimalPlaces(costDecimals(symbol), SafeDecimal.ROUND_CEIL).toFixed();
};

interface Slider {
  symbol: ExchangeSymbol;
  investSide: InvestSymbolSide;
  leverage: Numeric;
  /** How many orders share the whole. */
  count: number;
  /** What the full slider stands for: in the base coin, or as a value. */
  max: Numeric;
}

const amountOfAll = ({ investSide, leverage, max }: Slider) =>
  new SafeDecimal(max).div(investSide === 'cost' ? leverage : 1);

/** The amount of one order beside a slider for all of them. A page keeps the amount, and the slider follows it. */
export const TextAndSliderSyncTool = {
  sliderAt: (amount: string, slider: Slider): number => {
    const all = amountOfAll(slider);
    if (all.isZero()) return 0;
    return Math.min(new SafeDecimal(amount).times(slider.count).div(all).toDecimalPlaces(2).toNumber(), 1);
  },
  amountAt: (part: number, slider: Slider): string => {
    const { symbol, investSide, count } = slider;
    if (!count) return '';
    const places = investSide === 'base' ? symbol.amount : costDecimals(symbol);
    const amount = amountOfAll(slider).times(part).div(count).toDecimalPlaces(places);
    return amount.isZero() ? '' : amount.toFixed();
  },
};
