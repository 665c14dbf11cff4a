import type { FundingRate } from '@/market/quotation/funding/FundingRatePublish';
import { fundingsPerYear } from '@/market/quotation/funding/fundingsPerYear';
import { SortMethod } from '@/market/selection/sorting';

/** Over which time rates are told for a year. */
export enum AnnualizedType {
  enumAnnualized7Day,
  enumAnnualized30Day,
  enumAnnualized180Day,
}

export const daysOf: Record<AnnualizedType, 7 | 30 | 180> = {
  [AnnualizedType.enumAnnualized7Day]: 7,
  [AnnualizedType.enumAnnualized30Day]: 30,
  [AnnualizedType.enumAnnualized180Day]: 180,
};

export interface FeeRate {
  /** The perpetual. */
  symbol: string;
  /** What arbitrage holds, and what it pays with. */
  spot: { base: string; quote: string };
  /** Fractions; nothing where they aren't known. */
  next: number;
  annualized?: number;
}

/** What arbitrage earns with a perpetual. Of a coin-margined one, the rate goes by "BTC.CMSWAP" against dollars. */
export const toFeeRate = (rate: FundingRate, period: AnnualizedType, isCoinMargined: boolean): FeeRate => {
  const { base, quote, funding_rate } = rate;
  const average = rate[`average_${daysOf[period]}days`];
  const [coin = ''] = base.split('.');
  return {
    symbol: isCoinMargined ? `USDT.PERP/${coin}` : `${base}/${quote}`,
    spot: { base: coin, quote: isCoinMargined ? 'USDT' : quote },
    next: funding_rate,
    annualized: average === undefined ? undefined : average * fundingsPerYear,
  };
};

/** Those whose rate isn't known come last, either way. */
export const sortFeeRates = (rates: readonly FeeRate[], method: SortMethod): FeeRate[] => {
  const way = method === SortMethod.asc ? 1 : -1;
  return rates.toSorted((a, b) => {
    if (a.annualized === undefined || b.annualized === undefined)
      return Number(a.annualized === undefined) - Number(b.annualized === undefined);
    return way * (a.annualized - b.annualized);
  });
};
