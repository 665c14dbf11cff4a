import { textById } from '@/bot/card/figureTexts';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Positions have words of their own for these. */
const sameEnds = new Map([
  ['TAKEOVER', 'force_liquidation'],
  ['MANUAL', 'user_cancel'],
]);

/** Why a bot, or one side of it, has ended, and what that means; nothing where its servers tell no reason. */
export const endReason = ({ orderType, state, msg }: Pick<ExchangeOrder, 'orderType' | 'state' | 'msg'>) => {
  if (!msg) return undefined;
  const reason_by = sameEnds.get(msg) ?? msg;
  const { config, isDefault } = ParseErrorUtils.getOrderCloseReasonConfig({ reason_by, $st: textById });
  const { name, desc, suggestion } = config;
  return {
    isKnown: !isDefault,
    name:
      isDefault || !name
        ? ParseErrorUtils.queryOrderErrorMessageLocal(orderType, state, msg, textById)
        : name,
    explanation: [desc, suggestion].filter(Boolean).join(' '),
  };
};
