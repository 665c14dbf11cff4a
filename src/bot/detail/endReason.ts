import { textByDynamicId } from '@/bot/card/figureTexts';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Reasons that positions name differently from bots. */
const reasonAliases = new Map([
  ['TAKEOVER', 'force_liquidation'],
  ['MANUAL', 'user_cancel'],
]);

/** Reason why a bot, or one side of a hedge, has closed, with an explanation. Undefined if the server sends none. */
export const endReason = ({ orderType, state, msg }: Pick<ExchangeOrder, 'orderType' | 'state' | 'msg'>) => {
  if (!msg) return undefined;
  const reason_by = reasonAliases.get(msg) ?? msg;
  const { config, isDefault } = ParseErrorUtils.getOrderCloseReasonConfig({
    reason_by,
    $st: textByDynamicId,
  });
  const { name, desc, suggestion } = config;
  return {
    /** False if the app doesn't know the reason, so that `explanation` is a general text. */
    isKnown: !isDefault,
    // Unknown reasons are replaced by a text for the state.
    name:
      isDefault || !name
        ? ParseErrorUtils.queryOrderErrorMessageLocal(orderType, state, msg, textByDynamicId)
        : name,
    explanation: [desc, suggestion].filter(Boolean).join(' '),
  };
};
