import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { getContainerActiveChildren } from '@/bot/card/presentations/containers';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { toTimestamp } from '@/network/answer/fields';
import { DateUtils } from '@/network/date/DateUtils';
import { closingOf } from './closings';

// What users should know before they close a bot, apart from amounts.

/** Whether the bot consists of several bots. A `copy_bot` is the lead bot of a trader, or a copy of it. */
const isGroup = ({ orderType }: ExchangeOrder) => orderType === 'order_group' || orderType === 'copy_bot';

/** Whether the bot is a group with running bots that continue until the end of their term, such as dual investments. */
const hasBotsWithTerm = (bot: ExchangeOrder) =>
  getContainerActiveChildren(bot).some(({ hmOrderType }) => closingOf(hmOrderType).runsUntilTermEnd);

/** Whether other users copy the bot. Their copies have the same type, but follow a leader. */
const isLeadBot = (bot: ExchangeOrder) => bot.orderType === 'copy_bot' && !isFollow(bot);

/** What happens to other bots if these are closed. */
export const notesOnOtherBots = (bots: readonly ExchangeOrder[]): string[] => [
  // "Bots that run inside are closed, too."
  ...(bots.some(isGroup) ? [$st('order_group_cancel_content_gridv4_futures')] : []),
  // "Dual investments and lending go on until the end of their current term."
  ...(bots.some(hasBotsWithTerm) ? [$st('bot_close_group_terms')] : []),
  ...(bots.some(isLeadBot) ? [$st('bot_close_copies')] : []),
];

/** Time at which a loan ends if it is closed now, and is renewed otherwise. `NaN` for other bots. */
export const loanEndOf = (bot: ExchangeOrder) => toTimestamp(botData(bot).next_recur_timestamp);

/** One-click positions are listed among the bots, but users don't know them as bots. */
export const isPosition = ({ orderType }: ExchangeOrder) => orderType === ExchangeOrderType.futuresLite;

/** Text id of the button that closes a bot. */
export const closeButtonOf = (bot: ExchangeOrder) =>
  isPosition(bot) ? 'bot_close_position' : 'bot_close_confirm';

const noteOf = (bot: ExchangeOrder, side?: HedgeSide): string | undefined => {
  if (side) return $st('hedge_close_side_risk');
  if (isPosition(bot)) return undefined;
  if (!closingOf(bot.orderType).runsUntilTermEnd) return $st('bot_close_note');
  return $st('bitfinex_lending_close_bot_hint', {
    endDate: DateUtils.dateFormatter(loanEndOf(bot), 'YEAR_MINUTE'),
  });
};

/** The exchange closes larger positions by several orders. */
const isAboveOrderLimit = ({ exchangeGridV4FuturesOrder: grid, base, quote }: ExchangeOrder) => {
  // `dumping` limits the quantity of market orders.
  const { max } = SymbolDataProvider.getSymbol(base, quote)?.limit?.dumping ?? {};
  return grid !== undefined && Number(max) > 0 && Math.abs(grid.position) > Number(max);
};

/** Notes below the amounts of the closing sheet. `side`: only one grid of a hedge closes. */
export const closingNotesOf = (bot: ExchangeOrder, side?: HedgeSide): string[] => {
  const note = noteOf(bot, side);
  // One of the bots in the user's own lead bot, whose id this is. The payout stays in the lead bot.
  const isInLeadBot = bot.copy_bot_order_id !== undefined;
  return [
    ...(isAboveOrderLimit(bot) ? [$st('bot_close_large')] : []),
    ...notesOnOtherBots([bot]),
    ...(isInLeadBot ? [$st('bot_close_strategy_money')] : []),
    ...(note === undefined ? [] : [note]),
  ];
};
