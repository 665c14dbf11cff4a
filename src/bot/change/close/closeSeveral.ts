import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { getUserTurn } from '@/network/user/userChange';
import { botOrders, botQuestions } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { closeObstacle } from './closings';
import { cancelSingleOrder } from './closeRequest';
import { closeTermsOf } from './closeTerms';

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;

const canClose = (bot: ExchangeOrder, way: BotOrderCloseModel): boolean =>
  closeTermsOf(bot).ways.some(({ key }) => key === way);

/** Whether a bot's coins can be sold or kept when it closes. */
export const hasCoinChoice = (bot: ExchangeOrder): boolean => canClose(bot, NOT_SELL);
/** Whether a bot holds only the coin in which it is counted, and can give back dollars for it. */
export const hasDollarChoice = (bot: ExchangeOrder): boolean => !hasCoinChoice(bot) && canClose(bot, TO_USDT);

/** What becomes of what the bots hold, where there is a choice. */
export interface Closing {
  /** Their coins are sold for the one in which each is counted, or kept. */
  coins: 'sell' | 'keep';
  /** What those give back that hold nothing else. */
  margin: 'coin' | 'dollars';
}

const modelFor = (bot: ExchangeOrder, { coins, margin }: Closing): BotOrderCloseModel | undefined => {
  if (hasCoinChoice(bot)) return coins === 'keep' ? NOT_SELL : TO_QUOTE;
  if (hasDollarChoice(bot)) return margin === 'dollars' ? TO_USDT : TO_QUOTE;
  return closeTermsOf(bot).ways[0]?.key;
};

/** Gives whether a bot is closed now; its own messages would only follow each other. */
const closeOne = async (bot: ExchangeOrder, closing: Closing): Promise<boolean> => {
  const { end } = await cancelSingleOrder(botOrders.get(bot.id) ?? bot, {
    // Some things only have to be known before a bot is closed: by itself, where its sheet tells them.
    choose: () => closeObstacle(bot).pipe(map((obstacle) => (obstacle ? false : modelFor(bot, closing)))),
    tell: () => {},
  });
  return end === 'accepted';
};

/** Closes bots one after another: a refusal stops none of them. The end names those that still run. */
export const closeSeveral = async (
  bots: readonly ExchangeOrder[],
  closing: Closing,
  nameOf: (bot: ExchangeOrder) => string,
): Promise<readonly ExchangeOrder[]> => {
  const left: ExchangeOrder[] = [];
  const turn = getUserTurn();
  for (const bot of bots) {
    const isClosed = await closeOne(bot, closing);
    // The next user must neither close the others nor read what they are called.
    if (turn !== getUserTurn()) return [];
    if (!isClosed) left.push(bot);
  }
  void queries.refresh(botQuestions);
  const closed = bots.length - left.length;
  if (left.length)
    toast($st('bot_close_some', { closed, all: bots.length, left: left.map(nameOf).join(', ') }), 6000);
  else toast($st('bot_close_all', { closed }));
  return left;
};
