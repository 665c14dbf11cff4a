import { addedMargin } from '@/bot/arbitrage/addedMargin';
import type { Rates } from '@/bot/change/close/fundsCalculation';
import { feeRateOf } from '@/bot/change/describe/feeRate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { useTradingFees } from '@/bot/screens/components/useTradingFees';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { useTicker } from '@/market/ticker/useTicker';
import { toNumberOrNaN } from '@/network/answer/fields';
import { isDollar } from '@/network/edition/dollarCoins';
import { useQuery } from '@/network/query/useQuery';
import { trialFunds } from '@/wallet/balances/trialFunds';

/** Current prices and fee rates, to calculate what a bot pays out when it closes. `NaN` while loading. */
export const usePayoutRates = (bot: ExchangeOrder): Rates => {
  const arbitrage = bot.exchangeFSAOrder ?? bot.exchangeCMFSAOrder;
  const dollarPrice = useTicker({ base: bot.quote, quote: 'USDT' })?.latest;
  // The bot's record omits margin that was added to the perpetual of an arbitrage. Coin-margined arbitrages can't have any.
  const { data: added } = useQuery({ ...addedMargin(bot), enabled: bot.exchangeFSAOrder !== undefined });
  const { data: lentFunds } = useQuery({ ...trialFunds, enabled: bot.exchangeGroupOrder !== undefined });
  const perpetual = arbitrage ? `${arbitrage.swapBase}/${arbitrage.swapQuote}` : bot.symbol;
  const fees = useTradingFees(bot, perpetual);
  return {
    ...fees,
    price: toNumberOrNaN(useLatestPrice(bot)),
    dollarPrice: isDollar(bot.quote) ? 1 : toNumberOrNaN(dollarPrice),
    // The user can enter the rate of a grid on another exchange.
    spotFee: toNumberOrNaN((gridOf(bot) && feeRateOf(bot)) ?? fees.spotFee),
    addedMargin: added,
    paidByBonus: lentFunds?.map(({ balance }) => balance.strategy_id),
  };
};
