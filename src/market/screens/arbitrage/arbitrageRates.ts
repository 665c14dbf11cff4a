import type { FundingRate } from '@/market/quotation/funding/FundingRatePublish';
import { fundingsPerYear } from '@/market/quotation/funding/fundingsPerYear';
import { SortMethod } from '@/market/selection/sorting';

/** Periods over which funding rates are averaged. */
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

/** What arbitrage with a perpetual earns: its funding rates. */
export interface ArbitrageRate {
  /** Key of the perpetual in the catalogue. */
  symbol: string;
  /** The spot pair that arbitrage buys. */
  spot: { base: string; quote: string };
  /** Next funding rate as a fraction; `NaN` if unknown. */
  next: number;
  /** Annual rate as a fraction; undefined if unknown. */
  annualized?: number;
}

/**
 * Calculates the return of arbitrage with a perpetual. The servers call coin-margined ones "BTC.CMSWAP" with the quote "USD", the
 * catalogue "USDT.PERP/BTC". All others are "BTC.PERP" with the quote "USDT" in both.
 */
export const toArbitrageRate = (
  rate: FundingRate,
  period: AnnualizedType,
  isCoinMargined: boolean,
): ArbitrageRate => {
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

/** Sorts by annual rate. Unknown rates come last in both directions. */
export const sortArbitrageRates = (rates: readonly ArbitrageRate[], method: SortMethod): ArbitrageRate[] => {
  const direction = method === SortMethod.asc ? 1 : -1;
  return rates.toSorted((a, b) => {
    if (a.annualized === undefined || b.annualized === undefined)
      return Number(a.annualized === undefined) - Number(b.annualized === undefined);
    return direction * (a.annualized - b.annualized);
  });
};
