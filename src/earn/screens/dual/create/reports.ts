import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { getRemainingDays } from '@/earn/dual/products/annualized';
import type { DualBotChoice } from '@/earn/dual/strategies/createOrder';
import { DualCoinType, type DualProductRecord } from '@/earn/dual/terms';
import { DataReportTool } from '@/network/report/DataReportTool';

// Analytics of creating a bot, for the kinds that have such events.

const tool = DataReportTool;
const reportsByKind = {
  btcDip: {
    annualizedRate: tool.reportBTCBuyTheDipOptionApy,
    profitRatio: tool.reportBTCBuyTheDipOptionPnl,
    lookup: tool.reportBTCBuyTheDipHomeLookupProducts,
    reinvest: tool.reportBTCDipMoneyReinvestEnable,
    confirm: tool.reportBTCDipConfirmOk,
    soldOut: tool.reportBTCDipConfirmSoldOut,
    chooseAgain: tool.reportBTCDipConfirmApyChangedRechoose,
  },
  dip: {
    annualizedRate: tool.reportBuyTheDipOptionApy,
    profitRatio: tool.reportBuyTheDipOptionPnl,
    lookup: tool.reportBuyTheDipHomeLookupProducts,
    reinvest: tool.reportDipMoneyReinvestEnable,
    confirm: tool.reportDipConfirmOk,
    soldOut: tool.reportDipConfirmSoldOut,
    chooseAgain: tool.reportDipConfirmApyChangedRechoose,
  },
  dipPro: {
    annualizedRate: tool.reportBuyTheDipProOptionApy,
    profitRatio: tool.reportBuyTheDipProOptionPnl,
    lookup: tool.reportBuyTheDipProHomeLookupProducts,
    reinvest: tool.reportDipProMoneyReinvestEnable,
    confirm: tool.reportDipProConfirmOk,
    soldOut: tool.reportDipProConfirmSoldOut,
    chooseAgain: tool.reportDipProConfirmApyChangedRechoose,
  },
  gain: {
    annualizedRate: tool.reportGCOptionApy,
    profitRatio: tool.reportGCOptionPnl,
    lookup: tool.reportGCHomeLookupProducts,
    soldOut: tool.reportGCConfirmSoldOut,
    chooseAgain: tool.reportGCConfirmApyChangedRechoose,
  },
  gainPro: {
    annualizedRate: tool.reportGCProOptionApy,
    profitRatio: tool.reportGCProOptionPnl,
    lookup: tool.reportGCProHomeLookupProducts,
    soldOut: tool.reportGCProConfirmSoldOut,
    chooseAgain: tool.reportGCProConfirmApyChangedRechoose,
  },
};
type Reports = Partial<(typeof reportsByKind)['btcDip']>;

export const reportsOf = (
  kind: DCAutoSubOrderType,
  { base, dual_type }: Pick<DualProductRecord, 'base' | 'dual_type'>,
): Reports => {
  const isSale = dual_type === DualCoinType.base;
  if (kind === 'price_limit_market_bound') return isSale ? reportsByKind.gainPro : reportsByKind.dipPro;
  if (kind !== 'price_limit') return {};
  if (isSale) return reportsByKind.gain;
  return base === 'BTC' ? reportsByKind.btcDip : reportsByKind.dip;
};

/** Reports the column by which products are sorted. Only the two rates have events. */
export const reportOrder = (
  kind: DCAutoSubOrderType,
  about: Pick<DualProductRecord, 'base' | 'dual_type'>,
  column: string,
) => {
  if (column === 'annualizedRate' || column === 'profitRatio') reportsOf(kind, about)[column]?.();
};

export const reportConfirm = ({ kind, product, inputs, amount, reinvests }: DualBotChoice) => {
  const { base, strike, expire_time, annualized } = product;
  const { price, distance, highestPrice, lowestRate, longestPeriod = '' } = inputs;
  reportsOf(kind, product).confirm?.({
    checkbox_checked: true,
    coin: base,
    target_price: price ?? distance,
    chosen_target_price: strike,
    chosen_period: getRemainingDays(expire_time),
    chosen_apy: annualized,
    investment: amount,
    reinvest: reinvests,
    reinvest_apy: lowestRate,
    reinvest_period: parseInt(longestPeriod, 10),
    ...(kind === 'price_limit'
      ? { reinvest_price: strike }
      : { reinvest_delta_price: distance, reinvest_max_buy_price: highestPrice ?? '' }),
  });
};
