import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { named } from '@/network/named';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { cutPrice } from '../order/gridPrices';
import type { TriggerPriceType } from '../terms/triggers';
import { checkTriggerPriceError, type TPSLError, tpslError } from './checkExit';
import type { TPSLOrder } from './createTPSLOrder';
import { type ExitMode, type PositionInput, TPSLUtils } from './TPSLUtils';

// A take-profit or stop-loss as a form holds it: what was typed, and all that follows from it.

export const TPSLCloseMode = named('CloseAll', 'CloseAmount');
export type TPSLCloseMode = keyof typeof TPSLCloseMode;

export interface ExitEntry {
  /** What the user has typed last; the other figures follow from it. */
  by: 'price' | 'percent' | 'pricePercent' | 'profit';
  text: string;
  priceType: TriggerPriceType;
  closeMode: TPSLCloseMode;
  closeQty: string;
  /** Empty for a market order. */
  triggerLimitPrice: string;
}

export interface ExitTerms {
  mode: ExitMode;
  symbol: ExchangeSymbol;
  position: PositionInput;
  latestPrice?: Numeric;
  markPrice?: Numeric;
  /** Whether the position only begins once an order has filled, at the price of the position. */
  isWaiting?: boolean;
  /** Where the position would be liquidated, when that is to be compared, and how far a stop-loss stays from there. */
  liqPrice?: Numeric;
  offsetLimit?: Numeric;
}

const closedBy = ({ closeMode, closeQty }: ExitEntry, { position }: ExitTerms): PositionInput =>
  closeMode === 'CloseAmount' ? { ...position, closeQty } : position;

const exactPrice = (entry: ExitEntry, terms: ExitTerms): string => {
  const position = closedBy(entry, terms);
  if (entry.by === 'percent') return TPSLUtils.getTriggerPrice(position, entry.text, terms.mode);
  if (entry.by === 'pricePercent') return TPSLUtils.getTriggerPrice2(position, entry.text, terms.mode);
  return TPSLUtils.getTPSLTriggerPriceWithPnl(position, entry.text);
};

/** The price that is sent; empty while there is none. */
export const triggerPriceOf = (entry: ExitEntry, terms: ExitTerms): string => {
  if (entry.text === '' || entry.by === 'price') return entry.text;
  if (!new SafeDecimal(terms.position.avgPrice).greaterThan(0)) return '';
  const price = exactPrice(entry, terms);
  return price && cutPrice(new SafeDecimal(price), terms.symbol).toFixed();
};

/** Closer to the current price than this part of it, a trigger may fire within moments. */
const closeDistance = '0.001';

const watchedPrice = ({ priceType }: ExitEntry, { latestPrice, markPrice }: ExitTerms) =>
  priceType === 'MARKPRICE' ? markPrice : latestPrice;

export const figuresOf = (entry: ExitEntry, terms: ExitTerms) => {
  const { mode, latestPrice } = terms;
  const position = closedBy(entry, terms);
  const triggerPrice = triggerPriceOf(entry, terms);
  const isSet = triggerPrice !== '';
  /** What was typed stays as it is. */
  const typedOr = (by: ExitEntry['by'], value: () => Numeric) => {
    if (entry.by === by) return entry.text;
    return isSet ? new SafeDecimal(value()).toFixed() : '';
  };
  const percent = typedOr('percent', () => TPSLUtils.getPercent(position, triggerPrice, mode));
  const estPnl = isSet ? TPSLUtils.getEstPnl({ position, triggerPrice }) : '';
  const distance = (from?: Numeric) =>
    isSet && Number(from) > 0 ? new SafeDecimal(triggerPrice).div(from ?? 1).minus(1) : undefined;
  return {
    triggerPrice,
    percent,
    pricePercent: typedOr('pricePercent', () => TPSLUtils.getPercent2(position, triggerPrice, mode)),
    profit: typedOr('profit', () => estPnl),
    estPnl,
    latestPrice,
    /** How far the trigger lies from the latest price. */
    latestPricePercent: distance(latestPrice)?.times(100).toDecimalPlaces(2).toFixed(),
    closeToPriceWarning: distance(watchedPrice(entry, terms))?.abs().lessThan(closeDistance) ?? false,
    /** Whether it closes with a limit order. */
    checkLimit: entry.triggerLimitPrice !== '',
  };
};

/** As much as can be sent: cut to the pair's decimals. */
const amountOf = ({ closeQty }: ExitEntry, { position, symbol }: ExitTerms): SafeDecimal =>
  new SafeDecimal(closeQty || position.positionQuantity).abs().toDecimalPlaces(symbol.amount);

/** What is wrong with an entry. An empty one is fine: it sets nothing. */
export const checkExit = (entry: ExitEntry, terms: ExitTerms): TPSLError | undefined => {
  const { mode, position, liqPrice, offsetLimit: limit } = terms;
  if (entry.text === '') return undefined;
  const curPrice = terms.isWaiting ? position.avgPrice : watchedPrice(entry, terms);
  const common = { curPrice, side: position.position_side, mode, liqPrice, limit };
  const error = checkTriggerPriceError({ ...common, triggerPrice: triggerPriceOf(entry, terms) });
  if (error) return error;
  if (entry.triggerLimitPrice !== '') {
    const triggerPrice = entry.triggerLimitPrice;
    const limitError = checkTriggerPriceError({ ...common, triggerPrice, field: 'OrderPriceField' });
    if (limitError) return limitError;
  }
  if (entry.closeMode === 'CloseAll') return undefined;
  const [amount, held] = [amountOf(entry, terms), new SafeDecimal(position.positionQuantity).abs()];
  if (amount.isZero()) return tpslError('CLOSE_QTY_MISSING', { field: 'CloseQtyField' });
  return amount.greaterThan(held)
    ? tpslError('CLOSE_QTY_TOO_HIGH', { field: 'CloseQtyField', data: { price: held.toFixed() } })
    : undefined;
};

/** What the form shows under the input: either what is wrong, or what closing there brings. */
export const profitInfoOf = (entry: ExitEntry, terms: ExitTerms, figures = figuresOf(entry, terms)) => {
  const error = checkExit(entry, terms);
  if (error || entry.text === '') return { error };
  const { estPnl: profit, percent, pricePercent } = figures;
  const increase = !profit.startsWith('-');
  return {
    data: {
      profit,
      increase,
      percent: TPSLUtils.formatProfitPercent(percent, increase),
      pricePercent: TPSLUtils.formatProfitPercent(pricePercent, increase),
    },
  };
};

/** The order that an entry stands for; nothing for an empty one. */
export const orderOf = (
  entry: ExitEntry,
  terms: ExitTerms,
  guarded: Pick<TPSLOrder, 'orderId' | 'triggerId' | 'positionId'>,
): TPSLOrder | undefined => {
  const triggerPrice = triggerPriceOf(entry, terms);
  if (triggerPrice === '') return undefined;
  const isAll = entry.closeMode === 'CloseAll';
  const price = entry.triggerLimitPrice || undefined;
  return {
    ...guarded,
    symbol: terms.symbol.symbol,
    mode: terms.mode,
    positionSide: terms.position.position_side,
    triggerPrice,
    priceType: entry.priceType,
    type: price ? 'LIMIT' : isAll ? 'CLOSE' : 'MARKET_QTY',
    price,
    amount: isAll ? undefined : amountOf(entry, terms).toFixed(),
  };
};
