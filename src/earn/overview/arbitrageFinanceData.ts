import type { Ticker } from '@/market/ticker/Ticker';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { type CoinAmount, getFSCoinsTotalUSDT } from './coinTotals';
import type { ArbitrageBot } from './property';

/** Profits of each bot in USDT ("NaN" if unknown), and its share of `total`, the investment in all bots, as a fraction. */
export const arbitrageFinanceData = (
  bots: readonly ArbitrageBot[],
  prices: ReadonlyMap<string, Pick<Ticker, 'latest'>>,
  total: Numeric,
) => {
  const toUsdt = (profits?: readonly CoinAmount[]) =>
    profits ? getFSCoinsTotalUSDT(profits, prices) : 'NaN';
  return bots.map((info) => ({
    info,
    /** Profit from funding fees, without what was withdrawn. `allFundingProfit` includes that. */
    fundingProfit: toUsdt(info.cur_profit_list),
    allFundingProfit: toUsdt(info.all_profit_list),
    /** Total profit, including price changes and fees, as on the page of the bot. */
    botProfit: toUsdt(info.pure_profit_list),
    investShare: new SafeDecimal(total).lessThanOrEqualTo(0)
      ? 0
      : SafeDecimal.min(1, new SafeDecimal(orNaN(info.investment)).div(total)).toNumber(),
  }));
};
