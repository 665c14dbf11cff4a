import { botData } from '@/bot/card/botState';
import type { CopyChoice } from '@/bot/copy/copyRequest';
import type { Strategy } from '@/bot/copy/runningStrategies';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { isFuturesCopy, leverageOfCopy } from '@/bot/read/smartCopyRecord';
import { useFormDraft } from '@/component/form/FormScope';
import { toBoolean } from '@/network/answer/fields';

const emptyChoice: Omit<CopyChoice, 'isCompounding'> = { amount: '', takeProfit: '', stopLoss: '' };

/** Fields to restore together with typed texts, such as after a new sign-in. */
const choices = ['isCompounding', 'leverage', 'strategies', 'onceAmount'] as const;

/**
 * Settings of a copy: the user's changes, with the leader's values as defaults. `leaderStrategies`: current ones of a lead trader.
 */
export const useCopyChoice = ({ order }: PublishedBot, leaderStrategies?: readonly Strategy[]) => {
  const [draft, setDraft] = useFormDraft<typeof emptyChoice & Partial<CopyChoice>>(
    choices,
    () => emptyChoice,
  );
  // Only smart copies have this record, which follow signals or a trader. Of these, only those for futures have a leverage.
  const copiedSignal = order.exchangeSCOrder;
  const choice: CopyChoice = {
    ...draft,
    isCompounding: draft.isCompounding ?? toBoolean(botData(order).compound),
    leverage: isFuturesCopy(copiedSignal) ? (draft.leverage ?? leverageOfCopy(copiedSignal) ?? 1) : undefined,
    // All running strategies are selected until the user changes the selection. Strategies that have ended since are left out.
    strategies: leaderStrategies?.length
      ? leaderStrategies.map(({ id }) => id).filter((id) => draft.strategies?.includes(id) ?? true)
      : undefined,
  };
  const change = (changes: Partial<CopyChoice>) => setDraft((last) => ({ ...last, ...changes }));
  return { choice, change };
};
