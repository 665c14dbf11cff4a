import { firstValueFrom, map, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { botOrders, refreshAfter } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toast } from '@/component/toast/toast';
import { getSessionNumber } from '@/network/user/userChange';
import { askLeaderNote, cancelSingleOrder, isClosingOrClosed } from './closeRequest';
import { wasAlreadyClosed } from './closingOutcome';
import { closeProblem, closingOf } from './closings';
import { closingSheetOf } from './closingSheet';

// Users can select several bots and close them together. They choose once what happens to the coins, and `closeModeFor` applies
// that to each bot, as far as it offers the choice.

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;

const canClose = (bot: ExchangeOrder, closeMode: BotOrderCloseModel): boolean =>
  closingSheetOf(bot).options.some(({ key }) => key === closeMode);

/** Whether the user can choose between selling and keeping a bot's coins. */
export const hasCoinChoice = (bot: ExchangeOrder): boolean => canClose(bot, NOT_SELL);
/** Whether a bot that holds a single coin, such as a coin-margined grid, can also pay out in dollars. */
export const hasDollarChoice = (bot: ExchangeOrder): boolean => !hasCoinChoice(bot) && canClose(bot, TO_USDT);

/** Closing mode for several bots. It applies where a bot offers the choice. */
export interface CloseSeveralOptions {
  /** Sells coins for the bot's quote coin, or keeps them. */
  coins: 'sell' | 'keep';
  /** For bots with `hasDollarChoice`: pays out their own quote coin, or sells it for USDT. */
  payout: 'coin' | 'dollars';
}

/** Undefined for bots without options, whose request contains none. */
const closeModeFor = (
  bot: ExchangeOrder,
  { coins, payout }: CloseSeveralOptions,
): BotOrderCloseModel | undefined => {
  if (hasCoinChoice(bot)) return coins === 'keep' ? NOT_SELL : TO_QUOTE;
  if (hasDollarChoice(bot)) return payout === 'dollars' ? TO_USDT : TO_QUOTE;
  return closingSheetOf(bot).options[0]?.key;
};

/** False for bots that continue until the end of a term. They are closed from their own sheet, which shows the date. */
export const canCloseImmediately = (type: string): boolean => !closingOf(type).runsUntilTermEnd;

/** Returns whether the bot is closed or closing. Shows no message, as there is one for all bots. */
const closeOne = async (
  bot: ExchangeOrder,
  options: CloseSeveralOptions,
  closeNote: string | undefined,
): Promise<boolean> => {
  if (isClosingOrClosed(botOrders.get(bot.id) ?? bot)) return true;
  const outcome = await cancelSingleOrder(bot, {
    // `false` skips the bot: something prevents or discourages closing it now, which its own sheet explains.
    choose: () => closeProblem(bot).pipe(map((problem) => (problem ? false : closeModeFor(bot, options)))),
    askCloseNote: () => of(closeNote),
    onOutcome: () => {},
  });
  return outcome.status === 'accepted' || wasAlreadyClosed(outcome);
};

const closeEach = async (
  bots: readonly ExchangeOrder[],
  options: CloseSeveralOptions,
  closeNote: string | undefined,
  hasSessionEnded: () => boolean,
) => {
  const remaining: ExchangeOrder[] = [];
  for (const bot of bots) {
    if (hasSessionEnded()) break;
    if (!(await closeOne(bot, options, closeNote))) remaining.push(bot);
  }
  return remaining;
};

/** Closes bots one after another, also after a rejection. Returns those not confirmed as closed; none after a sign-out. */
export const closeSeveral = async (
  bots: readonly ExchangeOrder[],
  options: CloseSeveralOptions,
  nameOf: (bot: ExchangeOrder) => string,
): Promise<readonly ExchangeOrder[]> => {
  const session = getSessionNumber();
  // Stop after a sign-out: the next user must not close the other bots or see their names.
  const hasSessionEnded = () => session !== getSessionNumber();
  const needsNote = bots.some(({ orderType }) => closingOf(orderType).asksForNote);
  // Leaders can add a note for their followers, one for all bots. If they skip it, `closeNote` is undefined, and the bots are
  // closed without a note. If they cancel, `noteRequest` emits nothing, and no bot is closed.
  const noteRequest = (needsNote ? askLeaderNote({ areSeveral: true }) : of(undefined)).pipe(
    map((closeNote) => ({ closeNote })),
  );
  const confirmation = await firstValueFrom(noteRequest, { defaultValue: undefined });
  if (!confirmation) return bots;
  const remaining = await refreshAfter(() =>
    closeEach(bots, options, confirmation.closeNote, hasSessionEnded),
  );
  if (hasSessionEnded()) return [];
  const closed = bots.length - remaining.length;
  if (remaining.length)
    toast($st('bot_close_some', { closed, all: bots.length, left: remaining.map(nameOf).join(', ') }), 6000);
  else toast($st('bot_close_all', { closed }));
  return remaining;
};
