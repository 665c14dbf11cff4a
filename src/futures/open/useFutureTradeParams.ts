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
import { createFutureOrder } from './byHand/createFutureOrder';
import { fillForm, type LivePrices, type TypedOrder } from './byHand/fillForm';
import { fillGrid, type TypedGrid } from './byHand/gridOrders';
import type { TradeTerms } from './byHand/orderFigures';
import type { BrokenTradeLimit } from './byHand/orderLimits';
import { verifyFuturesOrder } from './byHand/verifyFuturesOrder';

const AnalyticsEventKeys = {
  TRADE_LIMIT_VIOLATION: 'futures_create_limit',
  TRADE_LIMIT_VIOLATION_V2: 'futures_create_limit_v2',
} as const;

interface Pair {
  symbol: string;
  base: string;
  quote: string;
}

interface ToldTerms {
  /** Nothing until all of it is known. */
  terms?: TradeTerms;
  /** What isn't, of which the first is named. */
  missing?: 'balance' | 'leverage' | 'limits' | 'side';
}

/** What the server says of the account and a pair. */
export const useTradeTerms = (symbol: string, isActive: boolean): ToldTerms => {
  const asset = useCustomAssets(isActive);
  const settings = useFuturesSymbolTradeInfo(symbol, isActive);
  const { data: tiers } = useLeverageTiers(symbol, isActive);
  const fee = useFeeRate(symbol);
  // Whether an order closes or opens depends on the side of what is held.
  const isSided = !asset?.positionMap[symbol]?.some(({ position_side }) => position_side === 'unknown');
  if (!asset) return { missing: 'balance' };
  if (!settings) return { missing: 'leverage' };
  if (!tiers) return { missing: 'limits' };
  return isSided ? { terms: { asset, settings, tiers, fee } } : { missing: 'side' };
};

/** Asks for it at once: without a word it is asked for every few seconds. */
export const askForTradeTerms = (symbol: string) => {
  refreshAccountDetail();
  for (const { key } of [symbolSettingsOf(symbol), leverageTiersOf(symbol)]) void queries.refresh(key);
};

const useLivePrices = ({ base, quote }: Pair, isActive: boolean): LivePrices => ({
  curPrice: useTicker({ base, quote, isActive })?.latest,
  markPrice: useFuturesIndex({ base, quote, isActive })?.mark_price,
});

/** Tells which limits stop users, once for each limit that is met. */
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

/** An order form: what was typed, joined with all that is known, its figures, and the way to send it. */
export const useFutureTradeParams = (typed: TypedOrder, isActive = true) => {
  const { symbol } = typed.symbol;
  const { terms, missing } = useTradeTerms(symbol, isActive);
  const filled = fillForm(typed, useLivePrices(typed.symbol, isActive), terms);
  const { createOrderVerify } = useCreateOrderCheck();
  useReportedLimit(symbol, filled.broken);
  return {
    ...filled,
    /** Before, every order is refused. */
    isReady: terms !== undefined,
    missing,
    verifyCanTrade: () => verifyFuturesOrder(filled.form),
    createOrder: (answers: Omit<Parameters<typeof createFutureOrder>[1], 'verify'>) =>
      createFutureOrder(filled.form, { verify: createOrderVerify, ...answers }),
  };
};

/** The same for a range of orders: `batchCreateCustomOrders` checks and sends it. */
export const useManualBatchTradeParams = (typed: TypedGrid, isActive = true) =>
  fillGrid(typed, useLivePrices(typed.symbol, isActive), useTradeTerms(typed.symbol.symbol, isActive).terms);
