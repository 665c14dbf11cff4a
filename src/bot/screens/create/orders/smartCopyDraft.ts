import { botData } from '@/bot/card/botState';
import type { BotFormProps } from '@/bot/create/BotKind';
import { lossFieldValue, numberFieldValue, percentFieldValue } from '@/bot/create/formNumbers';
import { enteredAmountOf } from '@/bot/create/seed';
import { stopDecimals } from '@/bot/orders/smartCopy';
import { isFuturesCopy, leverageOfCopy } from '@/bot/read/smartCopyRecord';
import { toBoolean, toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Rounds a stop to the decimals of its field, so that the request contains what is displayed. */
const roundToField = (percent: string) =>
  numberFieldValue(new SafeDecimal(percent).toDecimalPlaces(stopDecimals).toFixed());

/**
 * Initial values of the form for a smart copy: a bot that follows the trades of an expert's signal. `strategy` is set if the user
 * has selected a signal before, `seed` if the user creates a bot with the settings of an existing one.
 */
export const draftOf = ({ symbol, seed, params }: BotFormProps) => {
  const copy = seed?.order.exchangeSCOrder;
  const data = seed ? botData(seed.order) : {};
  const { strategy } = params.botParams ?? {};
  return {
    signalId: strategy?.id ?? toOptionalText(data.kol_signal_id) ?? '',
    amount: enteredAmountOf(seed, symbol.quote),
    // `undefined` selects the signal's usual leverage.
    leverage: isFuturesCopy(copy) ? leverageOfCopy(copy) : undefined,
    isCompounding: strategy?.isCompounding ?? toBoolean(data.compound),
    takeProfit: roundToField(percentFieldValue(strategy?.takeProfit ?? data.profit_stop_ratio)),
    stopLoss: roundToField(lossFieldValue(strategy?.stopLoss ?? data.loss_stop_ratio)),
  };
};
export type SmartCopyDraft = ReturnType<typeof draftOf>;

/** Fields that stay when the user selects another pair. */
export const choices = [
  'signalId',
  'leverage',
  'isCompounding',
  'takeProfit',
  'stopLoss',
] as const satisfies readonly (keyof SmartCopyDraft)[];
