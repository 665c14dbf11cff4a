import { botData } from '@/bot/card/botState';
import { copyLimits } from '@/bot/copy/copyLimits';
import { useMaxInvestment } from '@/bot/orderSize/useMaxInvestment';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { useQuery } from '@/network/query/useQuery';

interface Options {
  /** The copy invests the same amount in each strategy of a lead trader. The minimum then applies to this amount. */
  hasFixedAmount: boolean;
  /** Requests the server's limits. */
  isActive: boolean;
}

/** Minimum and maximum investment in a copy of another user's bot. Undefined while unknown, or if there is none. */
export const useInvestmentLimits = (bot: PublishedBot, { hasFixedAmount, isActive }: Options) => {
  const { order, precision } = bot;
  const { data: serverLimits } = useQuery({ ...copyLimits(bot, hasFixedAmount), enabled: isActive });
  const martingaleLeverage = order.exchangeMTGFuturesOrder ? Number(botData(order).leverage) : 0;
  // The exchange limits the value of positions, and so the investment of futures martingales, which open one position each. For
  // other bots, `copyLimits` contains the maximum, if there is one.
  const maxPositionInvestment = useMaxInvestment({
    symbol: martingaleLeverage > 0 ? order.symbol : undefined,
    leverage: martingaleLeverage,
    // Value of the position that each unit of the investment opens.
    positionPerUnit: martingaleLeverage,
    precision,
  });
  return {
    min: serverLimits?.minAmount,
    max: serverLimits?.maxAmount ?? maxPositionInvestment,
    /** The bot is an earn product of which nothing is left. */
    isSoldOut: serverLimits?.isSoldOut,
  };
};
