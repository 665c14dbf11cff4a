import { $st } from '@/base/texts/translate';
import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { isCopiedStrategy } from '@/bot/card/pageOfBot';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import { hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { openingCancelledReasons } from '@/bot/read/smartTradeRecord';

// The server sends the reason as a code, in `msg`.

/** For some reasons, the server has several codes. Maps them to the one that has a text. */
const codesWithText = new Map([
  ['canceled', 'user_cancel'],
  ['TAKEOVER', 'force_liquidation'],
  ['MANUAL', 'user_cancel'],
]);

type EndedBot = Pick<ExchangeOrder, 'orderType' | 'state' | 'msg'> &
  Partial<
    Pick<
      ExchangeOrder,
      | 'copy_bot_order_id'
      | 'exchangeGridV4FuturesHedgeGridOrder'
      | 'exchangeGridOrder'
      | 'exchangeIGOrder'
      | 'exchangeAIPOrder'
      | 'exchangeTWAPOrder'
    >
  >;

/** Whether an error has stopped a bot that the user can restart. Only the oldest bot types support this. */
export const canRecover = (bot: EndedBot): boolean =>
  bot.state === ExchangeOrderStatus.canceled &&
  [bot.exchangeGridOrder, bot.exchangeIGOrder, bot.exchangeAIPOrder, bot.exchangeTWAPOrder].some(
    (record) => record?.canRetry,
  );

/** Text and explanation for the reason why a bot, or one side of a hedge, has closed. */
const reasonTexts = ({ orderType, state, copy_bot_order_id }: EndedBot, code: string) => {
  const reason_by = codesWithText.get(code) ?? code;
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
        ? ParseErrorUtils.queryOrderErrorMessageLocal(orderType, state, code, textByDynamicId)
        : name,
    explanation: [desc, suggestion].filter(Boolean).join(' '),
  };
};

/** Whether the user has closed the bot, or cancelled a position before it was opened. */
const isUserReason = (code = '') =>
  (codesWithText.get(code) ?? code) === 'user_cancel' || openingCancelledReasons.has(code);

/** Whether the user has closed a bot, on any device. False if it has ended by its own rules, or one side of a hedge has. */
export const isClosedByUser = (bot: EndedBot): boolean => {
  const { orderType, state, msg } = bot;
  if (state !== ExchangeOrderStatus.canceled || canRecover(bot)) return false;
  // Orders that can only be cancelled have no reasons.
  if (!kindOf(orderType)?.endReasons) return true;
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const sideCodes = hedgeSides.flatMap((side) => hedge?.[side]?.msg || []);
  return (sideCodes.length ? sideCodes : [msg]).every(isUserReason);
};

/**
 * Reason why a bot has closed, with an explanation. Undefined if the server sends none. If the sides of a hedge have closed for
 * different reasons, contains both, without an explanation.
 */
export const endReason = (bot: EndedBot): ReturnType<typeof reasonTexts> | undefined => {
  // The state of such a bot is `canceled`, too, but its funds can stay reserved until the user restarts or closes it.
  if (canRecover(bot)) return { name: $st('bot_stopped_by_error'), explanation: '' };
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const sides = hedgeSides.flatMap((side) => {
    const code = hedge?.[side]?.msg;
    return code ? [{ side, code }] : [];
  });
  const hasDifferentReasons = new Set(sides.map(({ code }) => code)).size > 1;
  if (hasDifferentReasons) {
    const names = sides.map(
      ({ side, code }) => `${reasonTexts(bot, code).name} (${$st(hedgeSideNames[side])})`,
    );
    return { name: names.join('\n'), explanation: '' };
  }
  // The sides have the same reason, or only one has a reason, so the text names no side. Other bots only have a reason of their own.
  const code = sides[0]?.code ?? bot.msg;
  return code ? reasonTexts(bot, code) : undefined;
};
