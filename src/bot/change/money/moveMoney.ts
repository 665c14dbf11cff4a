import { filter, map } from 'rxjs';
import { isFollow } from '@/bot/card/pageOfBot';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { gridV4AdjustParams } from '@/trade_api/bots/botActions';
import { GridAdjustPositionType } from '@/trade_api/botTerms';
import { kindOf } from '@/trade_api/kinds/kinds';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { changeBot, type Moved, type Tell, transferOfBot } from '../changeBot';
import { readBot } from '../readBot';
import type { BotMoney } from './BotMoney';

interface Move {
  direction: 'in' | 'out';
  amount: string;
}

interface Following {
  /** The servers have taken it. */
  onAccepted: () => void;
  tell: Tell<Moved>;
}

const priceText = (price?: number) => (price ? new SafeDecimal(price).toFixed() : '');

/** A spot grid gets more money by an adjustment, which names its range: an older one would pull back a grid that moves. */
const addToGrid = (bot: ExchangeOrder, amount: string, { onAccepted, tell }: Following) =>
  changeBot(
    bot,
    'add',
    { amount },
    async (chosen, { ask, send }) => {
      const latest = await ask(readBot(bot).pipe(filter((read) => read !== undefined)));
      const grid = runningGridOf(latest);
      await send((once) =>
        gridV4AdjustParams(
          {
            orderId: bot.id,
            orderType: bot.orderType,
            params: {
              top: priceText(grid?.high),
              bottom: priceText(grid?.low),
              row: grid?.number,
              quote_invest: chosen.amount,
              type: GridAdjustPositionType.adjustParams,
              unique_id: once,
            },
          },
          once,
        ).pipe(map(() => ({}))),
      );
      onAccepted();
      return 'done' as const;
    },
    tell,
  );

/** Moves money between the account and a running bot, and waits until it has arrived, or has failed. */
export const moveMoney = (bot: ExchangeOrder, { type }: BotMoney, move: Move, following: Following) => {
  if (bot.exchangeCopyBotOrder && isFollow(bot)) {
    const what = move.direction === 'in' ? 'add' : 'reduce';
    report(`copy_bot_${what}_investment_confirm_click`);
  }
  if (kindOf(bot.orderType)?.service.takesMoneyAs === 'adjustment')
    return addToGrid(bot, move.amount, following);
  return transferOfBot(bot, { ...move, type, coin: bot.quote }, following);
};
