import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { now } from '@/network/clock/now';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Tip } from './BotFace';

/** Steps on the way into and out of the market, which last seconds. */
const { prepare, lockCurrency, openPosition, unlockCurrency } = OrderInnerStatus;
const steps: ReadonlySet<string | undefined> = new Set([prepare, lockCurrency, openPosition, unlockCurrency]);
const longest = 180_000;

/** Since when each bot has been seen in such a step. Further news of the same step doesn't start it anew. */
const began = new Map<string, { step?: string; since: number }>();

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
