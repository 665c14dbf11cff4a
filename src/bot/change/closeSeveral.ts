import { firstValueFrom, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { botOrders, botQuestions } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { closeObstacle } from './closeObstacle';
import { sendClose } from './closeRequest';
import { closeTermsOf } from './closeTerms';

/** Whether a bot's coins can be sold or kept when it closes. */
export const hasCoinChoice = (bot: ExchangeOrder): boolean =>
  closeTermsOf(bot).ways.some(({ key }) => key === BotOrderCloseModel.NOT_SELL);

/** How a bot's coins are dealt with: sold for the coin in which it is counted, or kept. */
const modelFor = (bot: ExchangeOrder, keepsCoins: boolean): BotOrderCloseModel | undefined => {
  if (!hasCoinChoice(bot)) return undefined;
  return keepsCoins ? BotOrderCloseModel.NOT_SELL : BotOrderCloseModel.TO_QUOTE;
};

/** Gives whether a bot is closed now; its own messages would only follow each other. */
const closeOne = async (bot: ExchangeOrder, keepsCoins: boolean): Promise<boolean> => {
  // Some things only have to be known before a bot is closed: by itself, where its sheet tells them.
  if (await firstValueFrom(closeObstacle(bot))) return false;
  const { end } = await sendClose(botOrders.get(bot.id) ?? bot, {
    choose: () => of(modelFor(bot, keepsCoins)),
    tell: () => {},
  });
  return end === 'accepted';
};

/** Closes bots one after another: a refusal stops none of them. The end names those that still run. */
export const closeSeveral = async (
  bots: readonly ExchangeOrder[],
  keepsCoins: boolean,
  nameOf: (bot: ExchangeOrder) => string,
): Promise<readonly ExchangeOrder[]> => {
  const left: ExchangeOrder[] = [];
  for (const bot of bots) if (!(await closeOne(bot, keepsCoins))) left.push(bot);
  void queries.refresh(botQuestions);
  const closed = bots.length - left.length;
  if (left.length)
    toast($st('bot_close_some', { closed, all: bots.length, left: left.map(nameOf).join(', ') }), 6000);
  else toast($st('bot_close_all', { closed }));
  return left;
};
