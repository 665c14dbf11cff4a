import { botData } from '@/bot/card/life';
import { isAutoSettled } from '@/bot/change/money/autoSettlement';
import type { BotFormProps } from '@/bot/create/BotKind';
import { typedBefore } from '@/bot/create/seed';
import { textOf } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** What is typed and chosen. */
export interface ArbitrageDraft {
  invest: string;
  leverage: number;
  /** The most that may be lost on the difference of the two prices at the start, in percent. */
  loss: string;
  isSelling: boolean;
}

/** Empty, or with the settings of the bot that it is made from. */
export const draftOf = ({ symbol, seed }: BotFormProps): ArbitrageDraft => {
  const data = seed ? botData(seed.order) : {};
  const limit = new SafeDecimal(textOf(data.price_diff_limit) ?? '');
  return {
    invest: typedBefore(seed, symbol.quote),
    leverage: Number(textOf(data.leverage) ?? 2),
    loss: limit.lessThan(0) ? limit.times(-100).toFixed() : '',
    isSelling: seed !== undefined && isAutoSettled(seed.order),
  };
};
