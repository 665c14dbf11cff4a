import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { getContainerActiveChildren } from '@/bot/card/presentations/containers';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { toTimestamp } from '@/network/answer/fields';
import { DateUtils } from '@/network/date/DateUtils';
import { closingOf } from './closings';

// What users should know before they close a bot, apart from amounts.

/** Whether the bot is a group with running bots that continue until the end of their term. */
const hasTermsInside = (bot: ExchangeOrder) =>
  getContainerActiveChildren(bot).some(({ hmOrderType }) => closingOf(hmOrderType).runsUntilTermEnd);

/** Warnings about other bots that are closed as well: those in a group, and the copies of a lead trader's bot. */
export const alsoClosedNotes = (bots: readonly ExchangeOrder[]): string[] => [
  ...(bots.some(({ orderType }) => kindOf(orderType)?.pairSource === 'bots')
    ? [$st('order_group_cancel_content_gridv4_futures')]
    : []),
  ...(bots.some(hasTermsInside) ? [$st('bot_close_group_terms')] : []),
  ...(bots.some((bot) => bot.exchangeCopyBotOrder && !isFollow(bot)) ? [$st('bot_close_copies')] : []),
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
  return [
    ...(isAboveOrderLimit(bot) ? [$st('bot_close_large')] : []),
    ...alsoClosedNotes([bot]),
    // A strategy of the user's own lead bot.
    ...(bot.copy_bot_order_id === undefined ? [] : [$st('bot_close_strategy_money')]),
    ...(note === undefined ? [] : [note]),
  ];
};
