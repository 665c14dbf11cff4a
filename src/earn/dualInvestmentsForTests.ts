import { day, minute } from '@/network/clock/spans';
import type { DualBotKind } from '../../sandbox/earn/dual/auto/chooseOffer';
import { dualBotRequest, type DualChoice, dualPurchaseRequest } from '../../sandbox/earn/dual/dualRequests';
import { botToWire } from '../../sandbox/earn/dual/services/botToWire';
import { type Holding, recordOf } from '../../sandbox/exchange/bots/bot';
import { user } from '../../sandbox/exchange/kinds/forTests';
import { formatMoney } from '../../sandbox/exchange/money';
import type { JsonObject } from '../../sandbox/market/wire';
import { readBot } from './dual/bot/autoTerms';
import { leaderShareAfterRedemption, payoutOfBot } from './dual/bot/userPayout';
import { readOrder, readRedemption } from './dual/orders/orderTerms';
import { calculateDCFMReturnForOrder, payoutOfOrder } from './dual/orders/payouts';
import { getRedeemInfo } from './dual/orders/redeemInfo';
import type { DualCoinType } from './dual/terms';
import type { StartInvestment } from './investmentsForTests';

/** "DUAL_BASE" invests the base coin, "DUAL_CURRENCY" USDT. The strike price is 5% from the current price. */
const choiceOf = (type: DualCoinType): DualChoice => ({
  base: 'BTC',
  type,
  amount: type === 'DUAL_BASE' ? '0.5' : '1000',
  distance: 0.05,
  days: 1,
});

export const dualInvestment =
  (type: DualCoinType): StartInvestment =>
  ({ exchange }) => {
    const { holdings } = exchange;
    const { id, ledgerAccount } = holdings.create(
      user,
      'dual',
      dualPurchaseRequest(exchange, choiceOf(type)),
    );
    const order = () => readOrder(recordOf(holdings.find(user, id)));
    return {
      ledgerAccount,
      previewPayout: () => {
        const { below, above } = calculateDCFMReturnForOrder(order());
        const { coin, amount } = Number(order().delivery_price) < Number(order().strike) ? below : above;
        return [{ coin, amount: Number(amount) }];
      },
      end: () => holdings.act(user, id, 'collect', {}),
      recordedPayout: () => {
        const outcome = payoutOfOrder(order());
        return outcome && [{ coin: outcome.coin, amount: Number(outcome.amount) }];
      },
    };
  };

interface BotSettings {
  kind: DualBotKind;
  type: DualCoinType;
  conf: JsonObject;
  /** Copies the bot of another user, who gets a share of the profit. */
  isCopy: boolean;
  /** Otherwise, the bot closes at the end of its current investment. */
  isRedeemedEarly: boolean;
}

/** A dual investment bot, which makes one investment after another. */
const bot =
  ({ kind, type, conf, isCopy, isRedeemedEarly }: BotSettings): StartInvestment =>
  ({ exchange, jump }) => {
    const { holdings } = exchange;
    // `days: 0`: the first investment can have any term.
    const request = dualBotRequest(exchange, { ...choiceOf(type), days: 0 }, kind, {
      longest_period: 3,
      ...conf,
    });
    const start = (): Holding => {
      if (!isCopy) return holdings.create(user, 'dual_auto', request);
      const leader = holdings.create('2', 'dual_auto', request);
      leader.share = { id: `of ${leader.id}`, settings: { nickname: 'Leader', share_ratio: '0.1' } };
      return holdings.create(user, 'dual_auto', { ...request, copy_from: leader.id });
    };
    const holding = start();
    const readLatestBot = () => readBot(botToWire({ userId: user }, holding));
    const price = () => formatMoney(exchange.priceOf(holding.pair));
    const earlyRedemption = () => {
      const round = readLatestBot().current_invest;
      if (!isRedeemedEarly || !round || holding.status !== 'open') return undefined;
      try {
        const reported = holding.bot.lists?.redemption?.({ client_dual_id: round.client_dual_id });
        return { round, reported: readRedemption(reported) };
      } catch {
        // The bot is searching for its next investment.
        return undefined;
      }
    };
    return {
      ledgerAccount: holding.ledgerAccount,
      previewPayout: () => {
        const early = earlyRedemption();
        if (!early) return undefined;
        const { coin, finalSettlement } = getRedeemInfo(early.round, early.reported);
        const leaderShare = leaderShareAfterRedemption(coin, readLatestBot(), early.reported, price());
        return [{ coin, amount: Number(finalSettlement) - leaderShare }];
      },
      end: () => {
        const early = earlyRedemption();
        if (early)
          holdings.act(user, holding.id, 'redeem', {
            redeem_amount: getRedeemInfo(early.round, early.reported).finalSettlement,
          });
        else if (holding.status === 'open') holdings.act(user, holding.id, 'cancel', {});
        // Without early redemption the bot ends with its round, which takes three days at most.
        jump(early ? minute : 4 * day);
      },
      recordedPayout: () =>
        payoutOfBot(readLatestBot()).map(({ unit, value }) => ({ coin: unit, amount: Number(value) })),
    };
  };

/** A bot of the user and a copied one, each redeemed early and at its end. */
export const dualBots = (kind: DualBotKind, type: DualCoinType, conf: JsonObject): StartInvestment[] =>
  [false, true].flatMap((isCopy) =>
    [true, false].map((isRedeemedEarly) => bot({ kind, type, conf, isCopy, isRedeemedEarly })),
  );
