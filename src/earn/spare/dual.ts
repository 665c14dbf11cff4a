// Spare: functions for dual investments that no page uses at present. They belong to the interface of this area, so they are kept,
// with their names.
//
// A dual investment invests one coin of a pair for a fixed term. At its end, the user gets that coin back with interest, or the
// other coin if the market price has reached the strike price. Bots make one such investment after another: cycle bots buy and sell
// in turns, one-time bots end with their first conversion.

import { BCBotApi } from '@/earn/dual/bot/autoRequests';
import { closedReasonOf } from '@/earn/dual/bot/closedReason';
import { redeemProfitOfCycleBot, redeemProfitOfOneTimeBot } from '@/earn/dual/bot/redemptionProfit';
import { shareText, unknownText } from '@/earn/dual/figures';
import type { DualOrderRecord } from '@/earn/dual/orders/orderTerms';
import { calculateDCFMReturnForOrder } from '@/earn/dual/orders/payouts';
import { getCurrentRoundRedeemProfit } from '@/earn/dual/orders/roundProfit';
import { calcRate } from '@/earn/dual/products/annualized';
import { DualCoinType, type DualProduct, type RateSource } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { stringEnum } from '@/network/stringEnum';

/** `actual_type` of a single investment. */
export const DualStructureOrderType = stringEnum('dual_manual');

/**
 * Keeps one product for each rate, and all products without a rate. `isPreferred` decides between two products of the same rate:
 * whether `next` replaces `earlier`.
 */
export const filterAnnualRates = <Product extends { annualizedRate?: string }>(
  products: readonly Product[],
  isPreferred: (earlier: Product, next: Product) => boolean,
): Product[] => {
  const result = new Set<Product>();
  const byRate = new Map<string, Product>();
  for (const product of products) {
    const { annualizedRate: rate } = product;
    const earlier = rate ? byRate.get(rate) : undefined;
    if (earlier && !isPreferred(earlier, product)) continue;
    if (earlier) result.delete(earlier);
    if (rate) byRate.set(rate, product);
    result.add(product);
  }
  return [...result];
};

type ListedProduct = Pick<DualProduct, 'strike' | 'expire_time' | 'annualized' | 'is_risk'>;

/** The different strike prices ("trike" is a misspelling) and terms of the products, and the products separated by risk. */
export const selectTrikeAndDate = <Product extends ListedProduct>(products: readonly Product[] = []) => {
  // A day that has begun counts, too: 1 on the last day.
  const remainingDaysOf = ({ expire_time }: Product) =>
    NumberCommonUtils.formatterDecimalToStr(new SafeDecimal(expire_time - now()).div(day).plus(1), 0);
  const rateByDays = new Map<string, string>();
  // The rate displayed for a term is that of its first product.
  for (const product of products) {
    const days = remainingDaysOf(product);
    if (!rateByDays.has(days)) rateByDays.set(days, product.annualized);
  }
  return {
    strikes: [...new Set(products.map(({ strike }) => strike))].map((strike) => ({ strike })),
    days: [...rateByDays].map(([days, annualized]) => ({ days, annualized })),
    riskProducts: products.filter(({ is_risk }) => is_risk),
    otherProducts: products.filter(({ is_risk }) => !is_risk),
  };
};

export const calcAnnualizedValue = (source: RateSource): string => calcRate(source).toFixed();

/** Profit or loss of an early redemption in the invested coin. All texts are "--" unless `enabled`. */
const manualRedeemProfit = (order: DualOrderRecord, enabled: boolean) => {
  if (!enabled)
    return {
      showRedeemProfit: false,
      redeemProfit: unknownText,
      redeemProfitRatio: unknownText,
      redeemProfitRate: unknownText,
    };
  const profit = getCurrentRoundRedeemProfit(order);
  const { below, above } = calculateDCFMReturnForOrder(order);
  const isBase = order.dual_type === DualCoinType.base;
  const principal = isBase ? order.redemption?.base_amount : order.redemption?.currency_amount;
  // Below the strike price the base coin is paid out, above it the quote coin: here the coin that was invested.
  const payoutAtTermEnd = isBase ? below.amount : above.amount;
  return {
    showRedeemProfit: Number(profit) > 0,
    redeemProfit: profit,
    // Share of the interest that the user would get at the end of the term.
    redeemProfitRatio: shareText(profit, new SafeDecimal(payoutAtTermEnd).minus(orNaN(principal))),
    // Return on the invested amount.
    redeemProfitRate: shareText(profit, principal),
  };
};

/** The latest order of a bot, despite the name "origin": the server keeps a bot as one or more orders. */
export const useOriginOrderFromBot = (id: string | undefined) => {
  const { data: order, isLoading: loading } = useQuery({
    key: ['earnDual', 'originOrder', id],
    queryFn: () => BCBotApi.originOrderFromBot(id ?? ''),
    enabled: Boolean(id),
  });
  return { loading, order };
};

/** All orders of a bot, with their totals. */
export const useOriginOrdersFromBot = (id: string | undefined) => {
  const { data, isLoading: loading } = useQuery({
    key: ['earnDual', 'originOrders', id],
    queryFn: () => BCBotApi.originOrdersFromBot(id ?? ''),
    enabled: Boolean(id),
  });
  return { loading, orders: data?.list, totalStatic: data?.total_static };
};

// Other names of functions that pages use. These names belong to the interface, too. Despite them, the functions aren't hooks.
export const useDCAutoRedeemProfit = redeemProfitOfOneTimeBot;
export const useAutoCycleRedeemProfit = redeemProfitOfCycleBot;
export const useManualRedeemProfit = manualRedeemProfit;
export const useClosedReason = closedReasonOf;
