import { useEffect, useEffectEvent } from 'react';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { refreshAccountDetail, useCustomAssets } from '@/futures/account/futuresAccount';
import { symbolSettingsOf, useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import { useFeeRate } from '@/futures/pair/feeRates';
import { leverageTiersOf, useLeverageTiers } from '@/futures/pair/leverageTiers';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { queries } from '@/network/query/queries';
import { calculateForm, type LivePrices, type TypedOrder } from './manual/calculateForm';
import { createFutureOrder } from './manual/createFutureOrder';
import type { BrokenTradeLimit } from './manual/orderLimitErrors';
import type { TradeTerms } from './manual/orderTerms';
import { calculateSplitOrder } from './manual/splitOrder';
import type { SplitOrderInput } from './manual/splitOrderInput';
import { verifyFuturesOrder } from './manual/verifyFuturesOrder';

const AnalyticsEventKeys = {
  TRADE_LIMIT_VIOLATION: 'futures_create_limit',
  TRADE_LIMIT_VIOLATION_V2: 'futures_create_limit_v2',
} as const;

interface Pair {
  symbol: string;
  base: string;
  quote: string;
}

/**
 * Server data of the account and a pair that orders depend on. Undefined until everything is loaded, except for the fee rates:
 * default ones are used until then.
 */
export const useTradeTerms = (symbol: string, isActive = true): TradeTerms | undefined => {
  const asset = useCustomAssets(isActive);
  const settings = useFuturesSymbolTradeInfo(symbol, isActive);
  const { data: tiers } = useLeverageTiers(symbol, isActive);
  const fee = useFeeRate(symbol);
  // The side of a position decides whether an order opens or closes.
  const areSidesKnown = !asset?.positionMap[symbol]?.some(({ position_side }) => position_side === 'unknown');
  return asset && settings && tiers && areSidesKnown ? { asset, settings, tiers, fee } : undefined;
};

/** Fetches the data now instead of with the next poll. */
export const refetchTradeTerms = (symbol: string) => {
  refreshAccountDetail();
  for (const { key } of [symbolSettingsOf(symbol), leverageTiersOf(symbol)]) void queries.refresh(key);
};

const useLivePrices = ({ base, quote }: Pair, isActive: boolean): LivePrices => ({
  curPrice: useTicker({ base, quote, isActive })?.latest,
  markPrice: useFuturesIndex({ base, quote, isActive })?.mark_price,
});

/** Reports to analytics which limits users run into, once per limit: two events with the same data. */
const useReportedLimit = (symbol: string, broken?: BrokenTradeLimit) => {
  const report = useEffectEvent((limitType: string) => {
    const event = { symbol, limitType, code: broken?.code, limitValue: broken?.limitValue };
    getTradeDependencyInstance().report(AnalyticsEventKeys.TRADE_LIMIT_VIOLATION, event);
    getTradeDependencyInstance().report(AnalyticsEventKeys.TRADE_LIMIT_VIOLATION_V2, event);
  });
  const limitType = broken?.limitType;
  useEffect(() => {
    if (limitType) report(limitType);
  }, [limitType]);
};

/**
 * State of an order form: user input with server data, calculated values, and functions to validate and send it. While `isActive`
 * is false, its requests and streams are paused.
 */
export const useFutureTradeParams = (input: TypedOrder, isActive = true) => {
  const { symbol } = input.symbol;
  const terms = useTradeTerms(symbol, isActive);
  const filled = calculateForm(input, useLivePrices(input.symbol, isActive), terms);
  const { createOrderVerify } = useCreateOrderCheck();
  useReportedLimit(symbol, filled.broken);
  return {
    ...filled,
    /** While false, every order is rejected. */
    isReady: terms !== undefined,
    /** Validates the form. Throws the first problem. */
    verifyCanTrade: () => verifyFuturesOrder(filled.form),
    /** `createOrderVerify` asks the user to confirm large orders, which the server holds back. */
    createOrder: (options: Omit<Parameters<typeof createFutureOrder>[1], 'askUserToVerify'>) =>
      createFutureOrder(filled.form, { askUserToVerify: createOrderVerify, ...options }),
  };
};

/** State of a form for a range of orders. `batchCreateCustomOrders` validates and sends them. */
export const useManualBatchTradeParams = (input: SplitOrderInput, isActive = true) =>
  calculateSplitOrder(
    input,
    useLivePrices(input.symbol, isActive),
    useTradeTerms(input.symbol.symbol, isActive),
  );
