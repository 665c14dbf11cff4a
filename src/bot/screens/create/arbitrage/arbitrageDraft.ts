import { botData } from '@/bot/card/botState';
import { isAutoSettled } from '@/bot/change/money/autoSettlement';
import type { BotFormProps } from '@/bot/create/BotKind';
import { enteredAmountOf } from '@/bot/create/seed';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Input for a new arbitrage bot, which buys a coin and shorts its perpetual, to earn funding fees whatever the price does. */
export interface ArbitrageDraft {
  invest: string;
  leverage: number;
  /** Maximum loss from the gap between spot and futures price at the start, in percent. Empty for the default. */
  loss: string;
  /** Sells the funding income every day instead of keeping the coins. Only for coin-margined arbitrage. */
  isSelling: boolean;
}

/** Fields that stay when the user selects another pair. */
export const choices = ['leverage', 'loss', 'isSelling'] as const satisfies readonly (keyof ArbitrageDraft)[];

/** Initial values, taken from the copied bot if there is one. */
export const draftOf = ({ symbol, seed }: BotFormProps): ArbitrageDraft => {
  const data = seed ? botData(seed.order) : {};
  // A negative fraction: "-0.01" allows a loss of 1%.
  const limit = new SafeDecimal(toOptionalText(data.price_diff_limit) ?? '');
  return {
    invest: enteredAmountOf(seed, symbol.quote),
    leverage: Number(toOptionalText(data.leverage) ?? 2),
    loss: limit.lessThan(0) ? limit.times(-100).toFixed() : '',
    isSelling: seed !== undefined && isAutoSettled(seed.order),
  };
};
