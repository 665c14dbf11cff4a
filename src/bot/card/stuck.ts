import { $st, type PlainMessageId } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { Tip } from './BotPresentation';
import { isAwaitingTrigger } from './botState';
import { isCopiedStrategy } from './pageOfBot';

// A bot starts and stops in several steps, such as setting its funds aside. Its card shows the current step, and warns the user if
// the bot is stuck in it.

/** Steps of starting and stopping. They normally take seconds. */
const steps: ReadonlyMap<string | undefined, PlainMessageId> = new Map([
  [OrderInnerStatus.prepare, 'bot_step_prepare'],
  [OrderInnerStatus.lockCurrency, 'bot_step_lock'],
  // "Getting ready", too: a spot grid may not be trading yet, but waiting for its opening limit price.
  [OrderInnerStatus.openPosition, 'bot_step_prepare'],
  [OrderInnerStatus.unlockCurrency, 'bot_step_unlock'],
]);
/** A pause has a text, too, but no time limit. */
const stepNames = new Map([...steps, [OrderInnerStatus.paused, 'bot_step_paused' as const]]);
/** Progress at each step, as a fraction. */
const progressByStep: Partial<Record<string, number>> = {
  [OrderInnerStatus.prepare]: 0.2,
  [OrderInnerStatus.lockCurrency]: 0.4,
  [OrderInnerStatus.openPosition]: 0.7,
  [OrderInnerStatus.unlockCurrency]: 0.8,
};
const maxStepTime = 3 * minute;

/** Time at which each bot was first seen in its current step. */
const stepStarts = new Map<string, { step?: string; since: number }>();
// In the background, no updates arrive, so that time doesn't count.
getTradeDependencyInstance().appState.subscribe(() => stepStarts.clear());

export type BotInStep = ExchangeOrder | HedgeSideRecord;

/**
 * Whether `innerStatus` isn't what the bot is doing now. A paused bot that the user closes still has the status "paused" at first,
 * and a bot that waits for its trigger price can already have the status of the first step.
 */
const hasOutdatedStep = (bot: BotInStep) => {
  const isHedgeSide = !('orderType' in bot);
  if (isHedgeSide) return bot.isConditionAndNotTriggered;
  return bot.state === 'canceling' || isAwaitingTrigger(bot);
};

/** Current step: the `innerStatus` of the record, or undefined if that is outdated or the bot has ended. */
const stepOf = (bot: BotInStep): string | undefined => {
  const { isRunning, innerStatus } = bot;
  if (!isRunning) return undefined;
  // The last step of closing is never outdated.
  if (innerStatus === OrderInnerStatus.unlockCurrency) return innerStatus;
  return hasOutdatedStep(bot) ? undefined : innerStatus;
};

/** Text for the current step of a bot that is starting, stopping or paused. */
export const stepText = (bot: BotInStep): string | undefined => {
  const step = stepNames.get(stepOf(bot));
  return step && $st(step);
};

/** How far a bot has come with starting or stopping, from 0 to 1. Undefined for other states. */
export const stepProgress = (bot: BotInStep): number | undefined => progressByStep[stepOf(bot) ?? ''];

/** Call this while a bot waits for the user's own price limit, as that time doesn't count. */
export const restartStepTime = ({ id }: Pick<ExchangeOrder, 'id'>) => stepStarts.delete(id);

/**
 * Records the current step of a bot. Returns for how many milliseconds the bot has been in it, or 0 if it is neither starting nor
 * stopping.
 */
export const recordStep = (bot: ExchangeOrder): number => {
  const { id } = bot;
  const step = stepOf(bot);
  // Users can't close the strategies of a copy bot, so these are never reported as stuck.
  if (!steps.has(step) || isCopiedStrategy(bot)) {
    stepStarts.delete(id);
    return 0;
  }
  const lastStep = stepStarts.get(id);
  const since = lastStep && lastStep.step === step ? lastStep.since : now();
  stepStarts.set(id, { step, since });
  return now() - since;
};

/** Offers to close a bot that has been in the same step for too long. */
export const stuckTips = (bot: ExchangeOrder): Tip[] =>
  recordStep(bot) < maxStepTime ? [] : [{ level: 'warning', text: $st('bot_card_stuck'), action: 'close' }];
