import { useState } from 'react';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import { CalculateUtils } from '../account/CalculateUtils';
import type { FuturesPosition } from '../account/customAsset';
import { useFeeRate } from '../pair/feeRates';
import type { CustomOrderSide, InvestSymbolSide } from '../terms/orders';
import { DEFAULT_BASE_PRICE_TYPE, type TriggerPriceType } from '../terms/triggers';
import { createTPSLOrders } from './createTPSLOrder';
import {
  checkExit,
  type ExitEntry,
  type ExitTerms,
  figuresOf,
  orderOf,
  profitInfoOf,
  type TPSLCloseMode,
} from './exitForm';
import type { ExitMode } from './TPSLUtils';
import { useFuturesTPSLConfig } from './tpslConfig';

/** What the user types. */
const useEntry = (priceType: TriggerPriceType = DEFAULT_BASE_PRICE_TYPE) => {
  const empty: ExitEntry = {
    by: 'price',
    text: '',
    priceType,
    closeMode: 'CloseAll',
    closeQty: '',
    triggerLimitPrice: '',
  };
  const [entry, setEntry] = useState(empty);
  const change = (part: Partial<ExitEntry>) => setEntry((last) => ({ ...last, ...part }));
  const typeAs = (by: ExitEntry['by']) => (text: string) => change({ by, text });
  const setters = {
    changePrice: typeAs('price'),
    changePercent: typeAs('percent'),
    changePricePercent: typeAs('pricePercent'),
    changeProfit: typeAs('profit'),
    setPriceType: (type: TriggerPriceType) => change({ priceType: type }),
    changeCloseMode: (closeMode: TPSLCloseMode) => change({ closeMode }),
    changeCloseQty: (closeQty: string) => change({ closeQty }),
    changeTriggerLimitPrice: (triggerLimitPrice: string) => change({ triggerLimitPrice }),
    resetParams: () => setEntry(empty),
  };
  return { entry, setters };
};

/** What is known of the pair. */
const usePairTerms = (key: string, isActive?: boolean) => {
  const symbol = useSymbolWithDefault(key);
  const pair = { base: symbol.base, quote: symbol.quote, isActive };
  return {
    symbol,
    latestPrice: useTicker(pair)?.latest,
    markPrice: useFuturesIndex(pair)?.mark_price,
    currencyPrecision: getFuturesCoinPrecision(symbol.quote),
    takerFee: useFeeRate(key).taker,
    offsetLimit: useFuturesTPSLConfig(key)?.offsetLimit,
  };
};

const paramsOf = ({ entry, setters }: ReturnType<typeof useEntry>, terms: ExitTerms) => {
  const figures = figuresOf(entry, terms);
  return {
    mode: terms.mode,
    priceType: entry.priceType,
    closeMode: entry.closeMode,
    closeQty: entry.closeQty,
    triggerLimitPrice: entry.triggerLimitPrice,
    ...setters,
    ...figures,
    profitInfo: profitInfoOf(entry, terms, figures),
    /** Nothing can be checked before there is a price. */
    isReady: Number(terms.latestPrice) > 0,
  };
};

interface PositionOptions {
  mode: ExitMode;
  position: FuturesPosition;
  triggerPriceType?: TriggerPriceType;
  isActive?: boolean;
}

/** A take-profit or stop-loss for a position. */
export const usePositionTPSLParams = ({ mode, position, triggerPriceType, isActive }: PositionOptions) => {
  const form = useEntry(triggerPriceType);
  const { takerFee, currencyPrecision, ...pair } = usePairTerms(position.symbol, isActive);
  const terms: ExitTerms = {
    ...pair,
    mode,
    position: { ...position, currencyPrecision, takerFee },
    liqPrice: position.maint_price,
  };
  return {
    ...paramsOf(form, terms),
    /** What is sent; nothing for an empty form. */
    order: orderOf(form.entry, terms, { positionId: position.position_id }),
  };
};

interface HedgeOptions {
  mode: ExitMode;
  symbol: string;
  triggerPriceType?: TriggerPriceType;
  /** Leaves the liquidation price out of the checks. */
  avoidCompareLiqPrice?: boolean;
  isActive?: boolean;

  /** The order that is about to be placed: its amount as typed, its limit, and the price for which it waits. */
  qty: string;
  investSide: InvestSymbolSide;
  leverage: Numeric;
  price?: string;
  orderTriggerPrice?: string;
}

/** The price at which an order will open its position: nobody pays more than the market asks. */
const openingPrice = (side: CustomOrderSide, limit?: string, market?: Numeric): SafeDecimal => {
  if (Number(limit ?? 0) <= 0) return new SafeDecimal(market);
  if (Number(market ?? 0) <= 0) return new SafeDecimal(limit);
  const prices = [limit ?? 0, market ?? 0];
  return side === 'BUY' ? SafeDecimal.min(...prices) : SafeDecimal.max(...prices);
};

interface Created {
  side: CustomOrderSide;
  orderId?: string;
  triggerId?: string;
}

/**
 * A take-profit or stop-loss for an order whose side is chosen last, with the button that places it. It is typed once:
 * a return of 10 % is another price for a buyer than for a seller.
 */
export const useHedgeTPSLParams = (options: HedgeOptions) => {
  const { mode, symbol: key, qty, investSide, leverage, price, orderTriggerPrice } = options;
  const [orderSide, setOrderSide] = useState<CustomOrderSide>('BUY');
  const form = useEntry(options.triggerPriceType);
  const { takerFee, currencyPrecision, offsetLimit, ...pair } = usePairTerms(key, options.isActive);

  const termsOf = (side: CustomOrderSide, estLiqPrice?: Numeric): ExitTerms => {
    const avgPrice = openingPrice(side, price, orderTriggerPrice || pair.latestPrice);
    return {
      ...pair,
      mode,
      position: {
        position_side: side === 'BUY' ? 'LONG' : 'SHORT',
        leverage,
        avgPrice,
        positionQuantity: avgPrice.isZero()
          ? 0
          : CalculateUtils.getTradeQty({ qty, curPrice: avgPrice, investSide, orderSide: side, leverage }),
        currencyPrecision,
        takerFee,
      },
      isWaiting: !avgPrice.equals(pair.latestPrice ?? 0),
      ...(!options.avoidCompareLiqPrice && { liqPrice: estLiqPrice, offsetLimit }),
    };
  };

  return {
    ...paramsOf(form, termsOf(orderSide)),
    orderSide,
    setOrderSide,
    /** Before the order is placed. */
    validate: (side: CustomOrderSide, estLiqPrice?: Numeric) =>
      checkExit(form.entry, termsOf(side, estLiqPrice)),
    orderFor: ({ side, ...guarded }: Created) => orderOf(form.entry, termsOf(side), guarded),
  };
};

/** The take-profit and the stop-loss of an order, each by the price that the user likes it to watch. */
export const useOrderExits = (
  side: CustomOrderSide,
  order: Omit<HedgeOptions, 'mode' | 'triggerPriceType'>,
) => {
  const tp = useHedgeTPSLParams({
    ...order,
    mode: 'tp',
    triggerPriceType: useAppPreferences('tpPriceType'),
  });
  const sl = useHedgeTPSLParams({
    ...order,
    mode: 'sl',
    triggerPriceType: useAppPreferences('slPriceType'),
  });
  // What is shown is reckoned for one side: a return of 10 % is another price for a seller.
  if (tp.orderSide !== side) tp.setOrderSide(side);
  if (sl.orderSide !== side) sl.setOrderSide(side);
  return { tp, sl };
};

/** Once an order is placed: sets the take-profit and the stop-loss that its form holds. */
export const createTpSl = (
  forms: readonly Pick<ReturnType<typeof useHedgeTPSLParams>, 'orderFor'>[],
  created: Created,
) => createTPSLOrders(forms.flatMap(({ orderFor }) => orderFor(created) ?? []));
