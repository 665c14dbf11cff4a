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
import { trialFunds as bonusesInBots } from '@/wallet/balances/trialFunds';

/** The pair with the bot's futures fees. The `symbol` of an arbitrage is its spot pair, so its perpetual has names of its own. */
const futuresPairOf = ({ exchangeFSAOrder, exchangeCMFSAOrder, symbol }: ExchangeOrder) => {
  const arbitrage = exchangeFSAOrder ?? exchangeCMFSAOrder;
  return arbitrage ? `${arbitrage.swapBase}/${arbitrage.swapQuote}` : symbol;
};

/**
 * What is needed, besides the bot's own record, to calculate its payout when it closes: mainly current prices and fee rates, which
 * are `NaN` while loading.
 */
export const usePayoutRates = (bot: ExchangeOrder): Rates => {
  const dollarPrice = useTicker({ base: bot.quote, quote: 'USDT' })?.latest;
  // The bot's record omits margin that was added to the perpetual of an arbitrage. Coin-margined arbitrages can't have any.
  const { data: added } = useQuery({ ...addedMargin(bot), enabled: bot.exchangeFSAOrder !== undefined });
  // A bonus that has paid for a bot isn't paid out to the user. The record of a group omits which of its bots have one.
  const { data: bonuses } = useQuery({ ...bonusesInBots, enabled: bot.exchangeGroupOrder !== undefined });
  const fees = useTradingFees(bot, futuresPairOf(bot));
  // Only set for grids on other exchanges: these don't report their fee rates, so the user enters the rate in the grid's settings.
  const enteredFee = gridOf(bot) && feeRateOf(bot);
  return {
    ...fees,
    price: toNumberOrNaN(useLatestPrice(bot)),
    dollarPrice: isDollar(bot.quote) ? 1 : toNumberOrNaN(dollarPrice),
    spotFee: toNumberOrNaN(enteredFee ?? fees.spotFee),
    addedMargin: added,
    // `strategy_id` is the id of the bot that a bonus has paid for.
    bonusBotIds: bonuses?.map(({ balance }) => balance.strategy_id),
  };
};
