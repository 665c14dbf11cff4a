import { defer, map } from 'rxjs';
import { valuedBot } from '@/bot/live/valuedBots';
import { leastInvestment, shownMinimum } from '@/bot/orderSize/leastInvestment';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { refuseUnknown } from '@/bot/refuseUnknown';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { BotMoney } from './BotMoney';

/** What has been put into a basket, but for its losses and the least that it needs to hold all of its coins. */
export const basketMoney = (bot: ExchangeOrder): BotMoney | undefined => {
  const { exchangeSROrder: basket, quote, orderType } = bot;
  if (!basket) return undefined;
  const held = heldCoins(basket);
  const portfolio = held.map(({ base, percent }) => ({ base, percent: String(percent) }));
  return {
    type: 'investment',
    invested: basket.totalInvest,
    takenNote: 'bot_money_sold',
    shares: held.map(({ baseDisplay, percent }) => ({ name: baseDisplay, share: percent })),
    askMost: () =>
      defer(() => {
        refuseUnknown(portfolio);
        return leastInvestment(orderType, { quote, investment: '0', portfolio }).ask();
      }).pipe(
        map((least) => {
          const latest = valuedBot(bot.id).read();
          // Without its coins' prices, or what it needs, nobody can tell.
          const { totalInvest, totalProfit } = latest?.exchangeSROrder ?? {
            totalInvest: 0,
            totalProfit: NaN,
          };
          if (least === undefined || Number.isNaN(totalProfit)) return undefined;
          // Its gain comes with its end: what has been invested must not fall below nothing.
          const spare = new SafeDecimal(totalInvest)
            .plus(Math.min(0, totalProfit))
            .minus(shownMinimum(least));
          return SafeDecimal.max(0, spare.toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR)).toFixed();
        }),
      ),
  };
};
