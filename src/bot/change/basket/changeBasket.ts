import { firstValueFrom, map, type Observable, timer } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { coinsText } from '@/bot/card/coinsText';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { withReadableError } from '@/bot/change/botErrors';
import { botLockKey } from '@/bot/change/changeBot';
import { defineBotChange, type SeenBot } from '@/bot/change/defineBotChange';
import { modifySRRules, smartRebalanceUpdatePortfolio } from '@/bot/change/portfolioSettings';
import { ifBotHasState, readBot } from '@/bot/change/readBot';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { compareEditInfo, type PortfolioCoin, type RuleRequest } from '@/bot/rebalance/compareEditInfo';
import { ruleOf } from '@/bot/rebalance/rule';
import { change } from '@/change/change';
import { createFollowUp, defineFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { coinName } from '@/market/pair/coinName';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';

// A basket is a bot that holds several coins, each with a share of the investment (smart rebalance). Its rule says when it trades
// to restore these shares. If the user changes both, the app sends two requests: first the new rule, then the new coins. If the app
// is closed between them, or the response to the first one is lost, a follow-up later offers to send the second one.

interface BasketChange {
  /** Undefined if only the rule changes. */
  portfolio?: readonly PortfolioCoin[];
  rule: RuleRequest;
}

/** Milliseconds in which the bot trades its coins for the new shares. The outcome is reported after that. */
const tradingTime = 6000;

/** Whether a bot already has this rebalancing rule. The parameters of a disabled rule are ignored. */
export const hasRule = (bot: ExchangeOrder, rule: RuleRequest) =>
  rule.rebalance_enabled
    ? !compareEditInfo(bot, [], rule).editParam
    : bot.exchangeSROrder?.rebalanceEnabled === false;

const sharesOf = ({ exchangeSROrder: basket }: ExchangeOrder) =>
  heldCoins(basket).map(({ base, percent }) => ({ base, percent }));

/** Data for the second request, stored on the device until it is sent. */
interface BasketCoins {
  bot: { id: string; orderType: string };
  /**
   * Fingerprint of the shares before the change. If the bot has others by then, its coins were changed since, and the offer ends.
   */
  before: string;
  portfolio: readonly PortfolioCoin[];
  rule: RuleRequest;
}

/** Loads the bot. Undefined if its coins have been changed since, or if it has closed. */
const loadUnchanged = async ({ bot, before }: BasketCoins): Promise<ExchangeOrder | undefined> => {
  const latest = await firstValueFrom(readBot(bot));
  return latest?.isRunning && fingerprintOf(sharesOf(latest)) === before ? latest : undefined;
};

/** Offers to send the second request, with the new coins. */
export const basketCoinsFollowUp = defineFollowUp({
  kind: 'bot.basketCoins',
  find: ({ bot, rule }: BasketCoins) =>
    ifBotHasState(bot, (latest) => latest.isRunning && hasRule(latest, rule)),
  nameOf: ({ portfolio }) =>
    `${coinsText(portfolio.map(({ base }) => coinName(base)))} · ${$st('bot_basket_title')}`,
  // "risky": the change of the coins isn't sent by itself, only if the user taps the button of the notice.
  remaining: async (coins) => ((await loadUnchanged(coins)) ? 'risky' : 'nothing'),
  // `change_left` says that the change isn't complete, and not that it has failed: the bot already has the new rule.
  stateOf: (_, __, isDue) => $st(isDue ? 'change_left' : 'trade_changed_success'),
  run: async (coins) => {
    const bot = await loadUnchanged(coins);
    // Without a bot, there is nothing left to send, so the follow-up is done.
    return !bot || (await changeBasket(bot, coins)).status === 'accepted';
  },
});

const reportBasketOutcome = (outcome: ChangeOutcome) => {
  void queries.refresh(botQueryKey);
  const error = outcome.status === 'rejected' && isRecord(outcome.error) ? outcome.error : {};
  const { code, message, data } = error;
  // The bot has too little money for the new coins.
  if (code === -60006) toast($st('sr_order_change_coins_invest_exceed'), 4000);
  // A pair is under maintenance.
  else if ((code === -50004 || code === -50005) && isRecord(data))
    toast(
      ParseErrorUtils.parseOrderCancelError({ code, message: String(message), data }, textByDynamicId),
      4000,
    );
  else reportOutcome($st('trade_changed_success'))(withReadableError(outcome));
};

const sendBasketChange = async (
  bot: SeenBot<unknown>,
  basketChange: BasketChange,
  confirm?: () => Observable<boolean>,
): Promise<ChangeOutcome> => {
  let followUp: FollowUp | undefined;
  const outcome = await change({
    lockKey: botLockKey(bot),
    kind: 'bot.basket',
    choice: basketChange,
    precondition: bot.precondition,
    steps: async ({ portfolio, rule }, { askUser, send }) => {
      if (confirm) await askUser(confirm());
      const latest = botOrders.get(bot.id) ?? bot.displayed;
      const { editCoin: needsNewCoins, editParam: needsNewRule } = compareEditInfo(
        latest,
        portfolio ?? [],
        rule,
      );
      if (portfolio && needsNewCoins) {
        const { id, orderType } = bot;
        const before = fingerprintOf(sharesOf(latest));
        followUp = createFollowUp(basketCoinsFollowUp, { bot: { id, orderType }, before, portfolio, rule });
      }
      // `name` distinguishes the two requests when they are repeated after a lost response.
      if (needsNewRule)
        await send(
          (requestId) =>
            modifySRRules({ ...rule }, bot.orderType, bot.id, requestId).pipe(map(() => true as const)),
          () => ifBotHasState(bot, (stored) => stored.isRunning && hasRule(stored, rule)),
          { name: 'rule', followUp },
        );
      if (!portfolio || !needsNewCoins) return;
      // Pays out the remaining balances of removed coins, which are too small to be traded.
      const isAllocatedOut = true;
      await send(
        (requestId) =>
          smartRebalanceUpdatePortfolio(bot.id, portfolio, isAllocatedOut, requestId).pipe(
            map(() => true as const),
          ),
        () =>
          ifBotHasState(
            bot,
            (stored) => stored.isRunning && !compareEditInfo(stored, portfolio, rule).editCoin,
          ),
        { name: 'coins' },
      );
      await firstValueFrom(timer(tradingTime));
    },
    onOutcome: reportBasketOutcome,
  });
  // The follow-up is still needed if the response to the first request was lost, so that the second one wasn't sent. If the first
  // one has succeeded (`done` counts the successful requests), the user has already been shown what has become of the second one.
  const needsFollowUp = outcome.status === 'unknown' && !outcome.done;
  if (followUp && !needsFollowUp) await dropFollowUps(followUp);
  return outcome;
};

/**
 * Changes the coins, shares or rule of a running basket (smart rebalance). Only differences are sent, the rule first. `confirm`
 * asks the user before that; without it, the change is sent at once.
 */
export const changeBasket = defineBotChange({
  ifUnchanged: (bot) => ({
    coins: sharesOf(bot),
    settings: bot.exchangeSROrder && ruleOf(bot.exchangeSROrder),
  }),
  run: sendBasketChange,
});
