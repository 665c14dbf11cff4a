import { $st } from '@/base/texts/translate';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { titleOf } from './fields';
import { fieldText } from './fieldText';
import { parametersOf } from './parameters';

/** Titles and formatted values of a bot's parameters, with those that apply from the next round. */
export const parameterRows = (bot: DualAutoBotOrder) =>
  parametersOf(bot).map(({ field, value, next: nextValue }) => ({
    // Some titles depend on whether the bot started by selling or by buying the base coin. Default: buying.
    title: $st(titleOf(field, bot.origin_dual_type ?? 'DUAL_CURRENCY')),
    value: fieldText(field, value, bot.currency),
    // `value` is never empty: without a limit, it reads "no limit" or similar.
    isSet: value !== undefined,
    next: nextValue === undefined ? undefined : fieldText(field, nextValue, bot.currency),
  }));
