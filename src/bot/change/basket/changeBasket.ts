import { firstValueFrom, map, type Observable, timer } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { withReadableError } from '@/bot/change/botErrors';
import { botLockKey } from '@/bot/change/changeBot';
import { defineBotChange, type SeenBot } from '@/bot/change/defineBotChange';
import { modifySRRules, smartRebalanceUpdatePortfolio } from '@/bot/change/portfolioSettings';
import { ifBotHasState } from '@/bot/change/readBot';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import { compareEditInfo, type PortfolioCoin, type RuleRequest } from '@/bot/rebalance/compareEditInfo';
import { ruleOf } from '@/bot/rebalance/rule';
import { change } from '@/change/change';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { defineBasketFollowUp, hasSameRule, sharesOf } from './basketFollowUp';

// A basket is a bot that holds several coins, each with a share of the investment (smart rebalance). Its rule says when it trades
// to restore these shares. If the user changes both, the app sends two requests: first the new rule, then the new coins. If the app
// is closed between them, or the response to the first one is lost, a follow-up later offers to send the second one. It is stored
// with the first request.

interface BasketChange {
  /** Undefined if only the rule changes. */
  portfolio?: readonly PortfolioCoin[];
  rule: RuleRequest;
}

/** Milliseconds in which the bot trades its coins for the new shares. The outcome is reported after that. */
const tradingTime = 6000;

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
  /** Offers to send the new coins later. Stored with the first request. */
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
      const newCoins = needsNewCoins ? portfolio : undefined;
      // `name` distinguishes the two requests when they are repeated after a lost response.
      if (needsNewRule) {
        if (newCoins) {
          const { id, orderType } = bot;
          const before = fingerprintOf(sharesOf(latest));
          const coinsChange = { bot: { id, orderType }, before, portfolio: newCoins, rule };
          followUp = createFollowUp(basketCoinsFollowUp, coinsChange);
        }
        await send(
          (requestId) =>
            modifySRRules({ ...rule }, bot.orderType, bot.id, requestId).pipe(map(() => true as const)),
          () => ifBotHasState(bot, (stored) => stored.isRunning && hasSameRule(stored, rule)),
          { name: 'rule', followUp },
        );
      }
      if (!newCoins) return;
      // Pays out the remaining balances of removed coins, which are too small to be traded.
      const isAllocatedOut = true;
      await send(
        (requestId) =>
          smartRebalanceUpdatePortfolio(bot.id, newCoins, isAllocatedOut, requestId).pipe(
            map(() => true as const),
          ),
        () =>
          ifBotHasState(
            bot,
            (stored) => stored.isRunning && !compareEditInfo(stored, newCoins, rule).editCoin,
          ),
        { name: 'coins' },
      );
      await firstValueFrom(timer(tradingTime));
    },
    onOutcome: reportBasketOutcome,
  });
  // `done` counts the requests that have succeeded.
  const isFirstResponseLost = outcome.status === 'unknown' && outcome.done === 0;
  // The second request wasn't sent then, so the follow-up is still needed. In all other cases, the user has already been shown what
  // has become of both requests.
  if (followUp && !isFirstResponseLost) await dropFollowUps(followUp);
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

/** Sends the new coins in a change of their own. By then, the bot usually has the new rule, which isn't sent again. */
export const basketCoinsFollowUp = defineBasketFollowUp((bot, coins) => changeBasket(bot, coins));
