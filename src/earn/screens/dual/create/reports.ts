import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { dualInvestmentEvents as events } from '@/earn/dual/dualInvestmentEvents';
import { getRemainingDays } from '@/earn/dual/products/annualized';
import type { DualBotChoice } from '@/earn/dual/strategies/createOrder';
import { DualCoinType, type DualProductRecord } from '@/earn/dual/terms';

// Analytics of creating a dual investment bot. Such a bot makes investments that convert one coin into another if the market price
// reaches their strike price. "Dip" stands for bots that start by buying, "gain" for those that start by selling, and "pro" for
// those with a distance from the market price instead of a fixed one. Other kinds have no events.

const reportsByKind = {
  btcDip: {
    annualizedRate: events.reportBTCBuyTheDipOptionApy,
    profitRatio: events.reportBTCBuyTheDipOptionPnl,
    lookup: events.reportBTCBuyTheDipHomeLookupProducts,
    reinvest: events.reportBTCDipMoneyReinvestEnable,
    confirm: events.reportBTCDipConfirmOk,
    soldOut: events.reportBTCDipConfirmSoldOut,
    chooseAgain: events.reportBTCDipConfirmApyChangedRechoose,
  },
  dip: {
    annualizedRate: events.reportBuyTheDipOptionApy,
    profitRatio: events.reportBuyTheDipOptionPnl,
    lookup: events.reportBuyTheDipHomeLookupProducts,
    reinvest: events.reportDipMoneyReinvestEnable,
    confirm: events.reportDipConfirmOk,
    soldOut: events.reportDipConfirmSoldOut,
    chooseAgain: events.reportDipConfirmApyChangedRechoose,
  },
  dipPro: {
    annualizedRate: events.reportBuyTheDipProOptionApy,
    profitRatio: events.reportBuyTheDipProOptionPnl,
    lookup: events.reportBuyTheDipProHomeLookupProducts,
    reinvest: events.reportDipProMoneyReinvestEnable,
    confirm: events.reportDipProConfirmOk,
    soldOut: events.reportDipProConfirmSoldOut,
    chooseAgain: events.reportDipProConfirmApyChangedRechoose,
  },
  gain: {
    annualizedRate: events.reportGCOptionApy,
    profitRatio: events.reportGCOptionPnl,
    lookup: events.reportGCHomeLookupProducts,
    soldOut: events.reportGCConfirmSoldOut,
    chooseAgain: events.reportGCConfirmApyChangedRechoose,
  },
  gainPro: {
    annualizedRate: events.reportGCProOptionApy,
    profitRatio: events.reportGCProOptionPnl,
    lookup: events.reportGCProHomeLookupProducts,
    soldOut: events.reportGCProConfirmSoldOut,
    chooseAgain: events.reportGCProConfirmApyChangedRechoose,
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
export const reportSorting = (
  kind: DCAutoSubOrderType,
  selectedProduct: Pick<DualProductRecord, 'base' | 'dual_type'>,
  column: string,
) => {
  if (column === 'annualizedRate' || column === 'profitRatio') reportsOf(kind, selectedProduct)[column]?.();
};

export const reportConfirm = ({ kind, product, inputs, amount, reinvests }: DualBotChoice) => {
  const { base, strike, expire_time, annualized } = product;
  const { price, distance, highestPrice, lowestRate, longestPeriod = '' } = inputs;
  reportsOf(kind, product).confirm?.({
    // The page has no checkbox: its button is the consent.
    checkbox_checked: true,
    coin: base,
    // Bots have either a target price, or a distance from the market price in percent.
    target_price: price ?? distance,
    // `chosen_…`: of the selected product, in which the bot invests first.
    chosen_target_price: strike,
    chosen_period: getRemainingDays(expire_time),
    chosen_apy: annualized,
    investment: amount,
    reinvest: reinvests,
    reinvest_apy: lowestRate,
    // Days. The forms of all bots with this event require it.
    reinvest_period: parseInt(longestPeriod, 10),
    ...(kind === 'price_limit'
      ? { reinvest_price: strike }
      : { reinvest_delta_price: distance, reinvest_max_buy_price: highestPrice ?? '' }),
  });
};
