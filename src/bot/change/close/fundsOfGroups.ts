import { type ContainerBot, groupOf } from '@/bot/card/presentations/containers';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { SubOrder } from '@/bot/read/groupRecord';
import { sumOf } from '@/network/number/sums';
import { calculation } from './fundsCalculation';

/**
 * What a bot returns to the provider of the bonus that has paid for it: the whole bonus, less any loss. The user keeps a profit. If a
 * bonus of 1,000 has lost 50, 950 are returned.
 */
const returnedBonusOf = (bot: SubOrder, futuresFee: number): number => {
  const { quote_type_investment: bonus, totalProfit, positionValue } = bot;
  const profitAfterFee = totalProfit - positionValue * futuresFee;
  return bonus + Math.min(0, profitAfterFee);
};

/**
 * Funds of several bots that close together, in the group's coin (`quote_type`). `coinsValue` is the value of all other coins.
 *
 * For example, a group is worth 3,000 USDT, with coins for 800. One of its bots returns a bonus of 950, and the fee is 2. Then
 * 3,000 − 950 − 800 − 2 = 1,248 USDT remain, and the coins.
 */
export const group = calculation((bot: ContainerBot, { futuresFee, bonusBotIds = [] }) => {
  const { quote_type: coin = 'USDT', sub_order_list: bots } = groupOf(bot);
  const runningBots = bots.filter(({ order_status }) => order_status === 'open');
  // Payouts in different coins have no sum.
  if (runningBots.some(({ quote = coin }) => quote !== coin)) return { quote: Number.NaN };
  const fee = sumOf(runningBots.map(({ positionValue }) => positionValue)) * futuresFee;
  const coinsValue = sumOf(runningBots.map(({ coinsValue: value }) => value));
  const returnedBonus = sumOf(
    runningBots
      .filter(({ hm_order_id: id }) => bonusBotIds.includes(id))
      .map((bonusBot) => returnedBonusOf(bonusBot, futuresFee)),
  );
  const groupValue = remainingValueOf(totalsOf(bot));
  return { quote: groupValue - returnedBonus - coinsValue - fee, coinsValue, fee };
});
