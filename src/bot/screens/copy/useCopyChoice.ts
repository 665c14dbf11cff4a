import { useState } from 'react';
import { botData } from '@/bot/card/life';
import type { CopyChoice } from '@/bot/copy/copyRequest';
import type { Strategy } from '@/bot/copy/runningStrategies';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { leverageOfCopy } from '@/bot/read/portfolioRecord';
import { flagOf } from '@/network/answer/fields';

const nothing: Omit<CopyChoice, 'isCompounding'> = { amount: '', takeProfit: '', stopLoss: '' };

/** What the user has chosen for a copy, and as its leader has it until then. `running`: what a lead trader runs now. */
export const useCopyChoice = ({ order }: PublishedBot, running?: readonly Strategy[]) => {
  const [draft, setDraft] = useState<typeof nothing & Partial<CopyChoice>>(nothing);
  const copied = order.exchangeSCOrder;
  const choice: CopyChoice = {
    ...draft,
    isCompounding: draft.isCompounding ?? flagOf(botData(order).compound),
    leverage: copied?.trade_type === 'futures' ? (draft.leverage ?? leverageOfCopy(copied) ?? 1) : undefined,
    // All that runs is copied, unless the user wants less.
    strategies: running?.length
      ? running.map(({ id }) => id).filter((id) => draft.strategies?.includes(id) ?? true)
      : undefined,
  };
  const change = (part: Partial<CopyChoice>) => setDraft((last) => ({ ...last, ...part }));
  return { choice, change };
};
