import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { coinsText } from '@/bot/card/coinsText';
import { ifBotHasState, readBot } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { compareEditInfo, type PortfolioCoin, type RuleRequest } from '@/bot/rebalance/compareEditInfo';
import { defineFollowUp } from '@/change/recovery/followUps';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { coinName } from '@/market/pair/coinName';

// A basket is a bot that holds several coins, each with a share of the investment. If the user changes both its rebalancing rule and
// its coins, the app sends the new rule first. If it is closed before it has sent the new coins, or the response to the first request
// is lost, this follow-up later offers to send them.

/** Whether a bot already has this rebalancing rule. The parameters of a disabled rule are ignored. */
export const hasSameRule = (bot: ExchangeOrder, rule: RuleRequest) => {
  if (!rule.rebalance_enabled) return bot.exchangeSROrder?.rebalanceEnabled === false;
  // The empty list stands for the coins, which don't matter for the rule.
  const { editParam: isRuleDifferent } = compareEditInfo(bot, [], rule);
  return !isRuleDifferent;
};

export const sharesOf = ({ exchangeSROrder: basket }: ExchangeOrder) =>
  heldCoins(basket).map(({ base, percent }) => ({ base, percent }));

/** Data for the second request, stored on the device until it is sent. */
interface BasketCoins {
  bot: { id: string; orderType: string };
  /** Fingerprint of the shares before the change. */
  before: string;
  portfolio: readonly PortfolioCoin[];
  rule: RuleRequest;
}

/** Loads the bot. Undefined if its coins have been changed since, or if it has closed: the new coins are then no longer offered. */
const loadUnchanged = async ({ bot, before }: BasketCoins): Promise<ExchangeOrder | undefined> => {
  const latest = await firstValueFrom(readBot(bot));
  return latest?.isRunning && fingerprintOf(sharesOf(latest)) === before ? latest : undefined;
};

/** The functions are in the order in which they are called after a lost response or a restart. */
export const defineBasketFollowUp = (
  sendCoins: (bot: ExchangeOrder, coins: BasketCoins) => Promise<ChangeOutcome>,
) =>
  defineFollowUp({
    kind: 'bot.basketCoins',
    // Returns whether the first request has arrived: the bot then has the new rule.
    find: ({ bot, rule }: BasketCoins) =>
      ifBotHasState(bot, (latest) => latest.isRunning && hasSameRule(latest, rule)),
    // The new coins are only sent if the user taps the button of the notice.
    remaining: async (coins) => ((await loadUnchanged(coins)) ? 'askUser' : 'nothing'),
    noticeTitle: ({ portfolio }) =>
      `${coinsText(portfolio.map(({ base }) => coinName(base)))} · ${$st('bot_basket_title')}`,
    // `isDue`: the new coins haven't been sent. The text then says that the change isn't complete, and not that
    // it has failed, as the bot already has the new rule.
    noticeText: (_, { isDue }) => $st(isDue ? 'change_left' : 'trade_changed_success'),
    // Called when the user taps that button.
    run: async (coins) => {
      const bot = await loadUnchanged(coins);
      // Without a bot, there is nothing left to send, so the follow-up is done.
      return !bot || (await sendCoins(bot, coins)).status === 'accepted';
    },
  });
