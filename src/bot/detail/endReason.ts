import { $st } from '@/base/texts/translate';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { isCopiedStrategy } from '@/bot/card/pageOfBot';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import { hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Other names of the same reasons, mostly those of positions. */
const reasonAliases = new Map([
  ['canceled', 'user_cancel'],
  ['TAKEOVER', 'force_liquidation'],
  ['MANUAL', 'user_cancel'],
]);

type EndedBot = Pick<ExchangeOrder, 'orderType' | 'state' | 'msg'> &
  Partial<Pick<ExchangeOrder, 'copy_bot_order_id' | 'exchangeGridV4FuturesHedgeGridOrder'>>;

/** Reason why a bot, or one side of a hedge, has closed, with an explanation. Undefined if the server sends none. */
const reasonOf = ({ orderType, state, msg, copy_bot_order_id }: EndedBot) => {
  if (!msg) return undefined;
  const reason_by = reasonAliases.get(msg) ?? msg;
  // Users can't close a single strategy of their copy: its leader has closed it, or the whole copy has ended.
  if (reason_by === 'user_cancel' && isCopiedStrategy({ copy_bot_order_id }))
    return { name: $st('order_status_error_normal'), explanation: '' };
  const { config, isDefault } = ParseErrorUtils.getOrderCloseReasonConfig({
    reason_by,
    $st: textByDynamicId,
  });
  const { name, desc, suggestion } = config;
  return {
    // Unknown reasons are replaced by a text for the state.
    name:
      isDefault || !name
        ? ParseErrorUtils.queryOrderErrorMessageLocal(orderType, state, msg, textByDynamicId)
        : name,
    explanation: [desc, suggestion].filter(Boolean).join(' '),
  };
};

/** Like `reasonOf`. If the sides of a hedge have closed for different reasons, names both, without an explanation. */
export const endReason = (bot: EndedBot): ReturnType<typeof reasonOf> => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const sides = hedgeSides.flatMap((side) => {
    const msg = hedge?.[side]?.msg;
    const reason = reasonOf({ ...bot, msg });
    return reason ? [{ msg, ...reason, name: `${reason.name} (${$st(hedgeSideNames[side])})` }] : [];
  });
  if (new Set(sides.map(({ msg }) => msg)).size < 2)
    return reasonOf({ ...bot, msg: sides[0]?.msg ?? bot.msg });
  return {
    name: sides.map(({ name }) => name).join('\n'),
    explanation: '',
  };
};
