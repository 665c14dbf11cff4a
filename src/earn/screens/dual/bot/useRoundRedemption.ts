import { useSettledValue } from '@/change/useSettledValue';
import { botLockKey } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { redeemDualBot } from '@/earn/dual/bot/changeDualBot';
import {
  isLeaderShareUnknown,
  leaderShareAfterRedemption,
  totalProfitAfterRedemption,
} from '@/earn/dual/bot/userPayout';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import type { DualOrderRecord, DualRedemption } from '@/earn/dual/orders/orderTerms';
import { getRedeemInfo } from '@/earn/dual/orders/redeemInfo';
import { useRedemption } from '@/earn/dual/orders/useRedemption';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * What the user receives if the bot ends now, and its current investment (`round`) is redeemed early. If the bot is a copy, its
 * leader's share of the profit is deducted.
 */
export const useRoundRedemption = (bot: DualAutoBotOrder, round: DualOrderRecord) => {
  const { redemption, info, isBusy, isUnavailable, error, refetch } = useRedemption(
    round,
    botLockKey(bot.hm_order_id),
  );
  // `quote` is the currency of the index price, which can differ from the coin `currency`.
  const price = useDualIndexPrice(bot.base, bot.quote ?? bot.currency)?.index;
  // The server can omit the leader's share. The payout is then shown without deducting it, with a note.
  const isShareUnknown = isLeaderShareUnknown(bot);
  const splitPayout = (latest: DualRedemption) => {
    const { finalSettlement: total, coin } = getRedeemInfo(round, latest);
    const leaderShare = isShareUnknown ? 0 : leaderShareAfterRedemption(coin, bot, latest, price);
    return { leaderShare, userPayout: new SafeDecimal(total).minus(leaderShare).toFixed() };
  };
  const split = redemption && splitPayout(redemption);
  // The payout can change right before a tap. This returns the amounts that the user has read.
  const getConfirmedPayout = useSettledValue(
    { totalPayout: info?.finalSettlement, userPayout: split?.userPayout },
    { displayedText: split?.userPayout },
  );
  const figuresOf = () => {
    if (!info || !redemption || !split) return undefined;
    // `NaN` without a price, as the leader's share can't be calculated.
    const payout = new SafeDecimal(orNaN(split.userPayout));
    return {
      coin: info.coin,
      decimals: info.decimals,
      payout,
      leaderShare: split.leaderShare,
      isShareUnknown,
      profit: payout.minus(getDualOrderInvestInfo(round).value),
      /** Profit of the bot in all its rounds. */
      totalProfit: totalProfitAfterRedemption(bot, redemption, price),
    };
  };
  return {
    /** Undefined while loading, or if the server omits the payout. */
    figures: figuresOf(),
    isLoading: !error && !redemption,
    error,
    refetch,
    isBusy,
    isUnavailable,
    redeem: async () => {
      const { totalPayout, userPayout } = getConfirmedPayout();
      if (totalPayout === undefined || userPayout === undefined) return undefined;
      // The user confirms again if their payout, recalculated from the latest total, has fallen meanwhile.
      return redeemDualBot(bot, totalPayout, {
        confirmed: userPayout,
        calculate: (latest) => splitPayout(latest).userPayout,
      });
    },
  };
};
