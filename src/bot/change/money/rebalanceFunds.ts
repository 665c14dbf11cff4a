import { defer, map } from 'rxjs';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { minimumWithReserve, serverMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { usesSavedShares } from '@/bot/rebalance/rule';
import { rejectUnknownValues } from '@/bot/rejectUnknownValues';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { TransferableFunds } from './TransferableFunds';

/** Investment of a portfolio. Losses and the minimum for its coins can't be withdrawn. */
export const rebalanceFunds = (bot: BotOf<'smart_rebalance'>): TransferableFunds => {
  const { exchangeSROrder: basket, quote, orderType } = bot;
  // Despite its name, `percent` is a fraction.
  const coins = heldCoins(basket);
  const portfolio = coins.map(({ base, percent }) => ({ base, percent: String(percent) }));
  const funds: TransferableFunds = {
    type: 'investment',
    invested: basket.totalInvest,
    withdrawalNote: 'bot_money_sold',
  };
  // The minimum depends on the shares. If the leader of a copy hides them, only the server can check a withdrawal.
  if (areRangesHidden(bot)) return funds;
  return {
    ...funds,
    shares: usesSavedShares(basket)
      ? coins.map(({ baseDisplay, percent }) => ({ name: baseDisplay, share: percent }))
      : undefined,
    requestMax: () =>
      defer(() => {
        rejectUnknownValues(portfolio);
        return serverMinInvestment(orderType, { quote, investment: '0', portfolio }).queryFn();
      }).pipe(
        map((minimum) => {
          const latestBasket = botWithProfit(bot.id).read()?.exchangeSROrder;
          if (minimum === undefined || !latestBasket) return undefined;
          const { totalInvest, totalProfit } = latestBasket;
          // `NaN` without current prices.
          if (Number.isNaN(totalProfit)) return undefined;
          // Profit is paid out when the bot closes, and doesn't count here.
          const withdrawable = new SafeDecimal(totalInvest)
            .plus(Math.min(0, totalProfit))
            .minus(minimumWithReserve(minimum));
          return SafeDecimal.max(0, withdrawable.toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR)).toFixed();
        }),
      ),
  };
};
