import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotFace';
import { gainOfCoins } from '@/bot/card/faces/singleTrades';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { gain, money, unknown } from '@/bot/card/figureTexts';
import { botData } from '@/bot/card/life';
import { gainOf } from '@/bot/detail/profits';
import { leadersPartOf } from '@/bot/profit/leadersShare';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { SmartTradeType } from '@/bot/terms';
import { quoted } from '@/community/people/quoted';
import { numberOf, textOf, toNumberOrNaN } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Of which gain a leader gets a part. What is taken out of a locked grid is shared with others, and never with its leader. */
const gainedBy = (bot: ExchangeOrder): number | undefined => {
  const { exchangeGridV4FuturesOrder: grid, exchangeSmartTradeOrder: trade } = bot;
  // A purchase shows no gain of its own, but its coins can have gained.
  if (trade?.smartType === SmartTradeType.smart_trade_buy_only) return gainOfCoins(trade);
  // Locked grids tell their gain in dollars.
  if (!grid) return gainOf(bot)?.profit;
  return grid.locked_order ? grid.totalProfit - grid.profitWithdrawn : grid.totalProfit;
};

/** The profit that has left a bot while it runs, with what others got of it. */
const takenOutOf = (bot: ExchangeOrder): number => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  if (long || short)
    return SafeDecimal.sum(long?.profitWithdrawn ?? 0, short?.profitWithdrawn ?? 0).toNumber();
  const record = bot.exchangeGridV4FuturesOrder ?? gridOf(bot) ?? bot.exchangeFSAOrder;
  return record?.profitWithdrawn ?? numberOf(botData(bot).profit_withdrawn);
};

/** What the leader of a copy has got; where that isn't told, the usual part of what was taken out. */
const givenBy = (bot: ExchangeOrder): number => {
  const given = toNumberOrNaN(botData(bot).given_share_profit);
  if (!Number.isNaN(given)) return given;
  return bot.exchangeGridV4FuturesOrder?.locked_order ? 0 : takenOutOf(bot) * leadersPartOf(bot);
};

/**
 * What the leader still gets when a copied bot ends now: 0 of a loss, and nothing while the gain isn't known. What closing it
 * costs is no gain.
 */
export const owedToLeader = (bot: ExchangeOrder, closingFee = 0): number | undefined => {
  const part = leadersPartOf(bot);
  if (part <= 0) return 0;
  const gained = gainedBy(bot);
  return gained === undefined || Number.isNaN(gained + part)
    ? undefined
    : Math.max(0, (gained - closingFee) * part - givenBy(bot));
};

/**
 * What of a profit goes to the leader when it leaves a running copy: nothing of a bot that follows nobody, and never more
 * than the leader is still owed. Not a number while that isn't known.
 */
export const leaderProfitShare = (bot: ExchangeOrder, profit: Numeric): SafeDecimal => {
  const part = isFollow(bot) ? leadersPartOf(bot) : 0;
  return SafeDecimal.min(new SafeDecimal(profit).times(part), part ? (owedToLeader(bot) ?? Number.NaN) : 0);
};

/** What has left a bot beyond its investment, less what its leader got of that: below 0 after a part was sold at a loss. */
export const leftForUser = (bot: ExchangeOrder, paidOut: Numeric): SafeDecimal =>
  new SafeDecimal(paidOut).minus(isFollow(bot) ? givenBy(bot) : 0);

/** What of the profit that has left a bot has reached its user: its leader got a part each time. */
export const receivedProfit = (bot: ExchangeOrder, takenOut: Numeric): SafeDecimal => {
  const received = leftForUser(bot, takenOut);
  return received.isNegative() ? new SafeDecimal(0) : received;
};

/** So much is lost in rounding. */
const lastDigits = 1e-6;

/**
 * What the leader got of a profit that once was taken out: the usual part, but less or nothing while the copy had lost more
 * elsewhere. Not a number where nobody tells which.
 */
export const givenOnce = (bot: ExchangeOrder, profit: Numeric): SafeDecimal => {
  if (!isFollow(bot)) return new SafeDecimal(0);
  const [part, given, takenOut] = [leadersPartOf(bot), givenBy(bot), takenOutOf(bot)];
  if (given > takenOut * part - lastDigits) return new SafeDecimal(profit).times(part);
  const isAll = Number(profit) > takenOut - lastDigits;
  return new SafeDecimal(isAll || given === 0 ? given : Number.NaN);
};

/** Tells the user of a running copy what that means; nothing where the leader takes no share. */
export const owedText = (bot: ExchangeOrder): string | undefined => {
  const part = leadersPartOf(bot);
  if (!bot.isRunning || !isFollow(bot) || !(part > 0)) return undefined;
  const owed = owedToLeader(bot);
  const { value, unit } = money('', owed ?? 0, bot.quote);
  return $st('copy_owed', {
    name: quoted(textOf(botData(bot).kol_nickname) ?? '') || $st('bot_card_leader'),
    percent: $num(part, { style: 'percent' }),
    amount: owed === undefined ? unknown : `${value} ${unit}`,
  });
};

/** What is left of the gain for the owner of a copied bot that is closed for a fee. */
export const sharedRow = (bot: ExchangeOrder, closingFee: number): Figure[] => {
  const part = leadersPartOf(bot);
  if (!(part > 0)) return [];
  const title = $st('grid_share_ratio_estimated_profit', { percent: $num(part, { style: 'percent' }) });
  const [gained, owed] = [gainedBy(bot), owedToLeader(bot, closingFee)];
  if (gained === undefined || owed === undefined) return [gain(title, undefined, bot.quote)];
  return [gain(title, gained - closingFee - owed - givenBy(bot), bot.quote)];
};
