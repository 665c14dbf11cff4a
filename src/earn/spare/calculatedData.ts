// Spare: the summaries of dual investment bots, extended by their payouts. No page needs both at once at present. Despite the names,
// the functions aren't hooks.

import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import {
  getBTDTotalReceived as payoutOfOneTimeBot,
  getTotalReceived as payoutOfCycleBot,
} from '@/earn/dual/bot/botPayout';
import { summarizeCycleBot, summarizeOneTimeBot } from '@/earn/dual/bot/botSummary';
import {
  type CoinValue,
  isNonZero,
  isNumber,
  toCoinValue,
  toDecimalPlaces,
  unknownText,
} from '@/earn/dual/figures';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** The first investment of a cycle bot, converted to the base coin at the price of the current cycle. */
const investmentInBaseOf = (bot: DualAutoBotOrder): CoinValue => {
  const { base, base_precision, origin_invest_amount, change_price } = bot;
  if (!isNumber(origin_invest_amount) || !isNonZero(change_price))
    return { value: unknownText, display: unknownText, unit: base };
  const amount = new SafeDecimal(origin_invest_amount).div(change_price);
  return { value: amount.toFixed(), display: toDecimalPlaces(amount, base_precision), unit: base };
};

/** For cycle bots, which buy and sell in turns. `indexPrice`: current price of the base coin. */
export const useCalculatedData = (bot: DualAutoBotOrder, indexPrice?: string) => {
  const { base, currency, current_invest } = bot;
  const totalReceived = payoutOfCycleBot(bot, indexPrice);
  const basePayout = toCoinValue(totalReceived.base?.value, base);
  const currencyPayout = toCoinValue(totalReceived.currency?.value, currency);
  const wasPaidInBase = isNonZero(current_invest?.base_settlement);
  const paysOnlyBase = totalReceived.type === 'B';
  return {
    ...summarizeCycleBot(bot, indexPrice),
    totalReceived,
    /** Payout in the coin that the last investment has paid out. */
    settlementCoin: wasPaidInBase ? basePayout : currencyPayout,
    /** Payout in the other coin of the pair. */
    restCoin: wasPaidInBase ? currencyPayout : basePayout,
    /** To compare the investment with a payout in base coins. "--" if the bot also pays out the other coin. */
    investAmountByBase: paysOnlyBase
      ? investmentInBaseOf(bot)
      : { value: unknownText, display: unknownText, unit: base },
  };
};

/** For one-time bots, which end with their first purchase or sale. */
export const useBTDCalculatedData = (bot: DualAutoBotOrder, indexPrice?: string) => ({
  ...summarizeOneTimeBot(bot, indexPrice),
  totalReceived: payoutOfOneTimeBot(bot),
});
