import { firstValueFrom, map, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { botOrders, refreshAfter } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toast } from '@/component/toast/toast';
import { getSessionNumber } from '@/network/user/userChange';
import { askLeaderWhy, cancelSingleOrder, hadEnded } from './closeRequest';
import { closeTermsOf } from './closeTerms';
import { closeObstacle, closingOf } from './closings';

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

/** What runs on until the end of a term has a road of its own, on which its user reads when that is. */
export const closesAtOnce = (type: string): boolean => !closingOf(type).endsByTerm;

/** Gives whether a bot is closed now; its own messages would only follow each other. */
const closeOne = async (bot: ExchangeOrder, closing: Closing, why: string | undefined): Promise<boolean> => {
  const latest = botOrders.get(bot.id) ?? bot;
  if (!latest.isRunning) return true;
  const end = await cancelSingleOrder(latest, {
    // Some things only have to be known before a bot is closed: by itself, where its sheet tells them.
    choose: () => closeObstacle(bot).pipe(map((obstacle) => (obstacle ? false : modelFor(bot, closing)))),
    askWhy: () => of(why),
    tell: () => {},
  });
  return end.end === 'accepted' || hadEnded(end);
};

const closeEach = async (
  bots: readonly ExchangeOrder[],
  closing: Closing,
  why: string | undefined,
  isOver: () => boolean,
) => {
  const left: ExchangeOrder[] = [];
  for (const bot of bots) {
    if (isOver()) break;
    if (!(await closeOne(bot, closing, why))) left.push(bot);
  }
  return left;
};

/** Closes bots one after another: a refusal stops none of them. The end names those that still run. */
export const closeSeveral = async (
  bots: readonly ExchangeOrder[],
  closing: Closing,
  nameOf: (bot: ExchangeOrder) => string,
): Promise<readonly ExchangeOrder[]> => {
  const turn = getSessionNumber();
  // The next user must neither close the others nor read what they are called.
  const isOver = () => turn !== getSessionNumber();
  const isAsked = bots.some(({ orderType }) => closingOf(orderType).asksWhy);
  // One word for all of them. Whoever goes away from the question closes none.
  const answer = (isAsked ? askLeaderWhy(true) : of(undefined)).pipe(map((why) => ({ why })));
  const said = await firstValueFrom(answer, { defaultValue: undefined });
  if (!said) return bots;
  const left = await refreshAfter(() => closeEach(bots, closing, said.why, isOver));
  if (isOver()) return [];
  const closed = bots.length - left.length;
  if (left.length)
    toast($st('bot_close_some', { closed, all: bots.length, left: left.map(nameOf).join(', ') }), 6000);
  else toast($st('bot_close_all', { closed }));
  return left;
};
