import { $st, type PlainMessageId } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import type { Tip } from './BotFace';

/** Steps on the way into and out of the market, which last seconds. */
const steps: ReadonlyMap<string | undefined, PlainMessageId> = new Map([
  [OrderInnerStatus.prepare, 'bot_step_prepare'],
  [OrderInnerStatus.lockCurrency, 'bot_step_lock'],
  [OrderInnerStatus.openPosition, 'bot_step_open'],
  [OrderInnerStatus.unlockCurrency, 'bot_step_unlock'],
]);
/** One that rests can do so for as long as its user wants. */
const told = new Map([...steps, [OrderInnerStatus.paused, 'bot_step_paused' as const]]);
const longest = 3 * minute;

/** Since when each bot has been seen in such a step. Further news of the same step doesn't start it anew. */
const began = new Map<string, { step?: string; since: number }>();

/** What a bot is doing that does not trade yet, or not any more. */
export const stepText = ({
  isRunning,
  innerStatus,
}: Pick<ExchangeOrder, 'isRunning' | 'innerStatus'>): string | undefined => {
  const step = isRunning ? told.get(innerStatus) : undefined;
  return step && $st(step);
};

/** A bot that got stuck on its way can be closed. */
export const stuckTips = ({ id, isRunning, innerStatus: step }: ExchangeOrder): Tip[] => {
  if (!isRunning || !steps.has(step)) {
    began.delete(id);
    return [];
  }
  const known = began.get(id);
  const since = known && known.step === step ? known.since : now();
  began.set(id, { step, since });
  return now() - since < longest ? [] : [{ level: 'warning', text: $st('bot_card_stuck'), action: 'close' }];
};
