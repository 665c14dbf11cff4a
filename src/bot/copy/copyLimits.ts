import { from, map, type Observable, of, switchMap } from 'rxjs';
import { tradeInfoOf } from '@/bot/futuresGrid/tradeInfo';
import { gridPriceReserve } from '@/bot/grid/gridQueries';
import { isPositive } from '@/bot/isPositive';
import { kindOf } from '@/bot/kinds/kinds';
import { listingOf } from '@/bot/list/listings';
import { minimumWithReserve, roundedMinimum, serverMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import type { CoinRatio } from '@/bot/published/coinRatios';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { gridOf } from '@/bot/read/gridOf';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import type { Fields } from '@/network/request/requests';
import { creationParametersOf } from './orderActions';
import { minTotalInvestment } from './splitInvestment';

// How much the user can invest in a copy of another user's bot. The server calculates the limits from the parameters with which it
// would create the copy: `parameters` below.

/** Limits for the investment in a copy. */
export interface CopyLimits {
  /** Undefined if unknown. */
  minAmount?: string;
  /** Undefined if there is none. */
  maxAmount?: string;
  /** The copied bot is an earn product with a limited amount, of which nothing is left. */
  isSoldOut?: boolean;
}

/**
 * Shares of the coins in a recurring purchase. `copyLimits` asks for the parameters of an investment of 1, so the amount for each
 * coin is also its share. Empty for other bots.
 */
const planRatios = ({ coins }: Fields): CoinRatio[] =>
  toRecordList(coins).flatMap(({ base, per_volume: ratio }) =>
    ratio === undefined ? [] : [{ base: String(base), ratio: String(ratio) }],
  );

/**
 * Minimum of the whole investment. The server's minimum applies to each coin, so the coin with the smallest share must reach it:
 * with a minimum of 10, and shares of 80% and 20%, this returns 50. Undefined without a minimum.
 */
const totalMinimumOf = ({ ratios }: PublishedBot, parameters: Fields, minPerCoin?: string) =>
  isPositive(minPerCoin)
    ? minTotalInvestment(minPerCoin, ratios.length ? ratios : planRatios(parameters))
    : undefined;

/** For futures grids, the server returns both limits with the liquidation prices. As for new ones, no reserve is added. */
const futuresGridLimits = (bot: PublishedBot, parameters: Fields): Observable<CopyLimits> =>
  tradeInfoOf(parameters).pipe(
    map(({ min_investment, max_investment: maxAmount }) => {
      const minAmount = totalMinimumOf(bot, parameters, min_investment);
      return { minAmount: minAmount && roundedMinimum(minAmount, bot.precision), maxAmount };
    }),
  );

const limitsOf = (bot: PublishedBot, parameters: Fields): Observable<CopyLimits> => {
  const { type, order, precision } = bot;
  if (kindOf(type)?.service.hasCopyLimits) return futuresGridLimits(bot, parameters);
  // Some bots are earn products, which are sold in limited amounts: `invest_max` is the amount that is still available.
  const isProduct = listingOf(type)?.copySource === 'product';
  const maxAmount = isProduct ? toOptionalText(parameters.invest_max) : undefined;
  if (isProduct && !isPositive(maxAmount)) return of({ isSoldOut: true });
  // Includes a reserve, as the minimum can rise with the price until the user confirms. Spot grids have their own factor.
  const reserve = gridOf(order) && gridPriceReserve;
  return from(serverMinInvestment(type, parameters).queryFn()).pipe(
    map((minPerCoin) => {
      const minAmount = totalMinimumOf(bot, parameters, minPerCoin);
      return { minAmount: minAmount && minimumWithReserve(minAmount, precision, reserve), maxAmount };
    }),
  );
};

/**
 * Minimum and maximum investment in a copy. `isFixed` is for copies of lead traders, who run several strategies: the copy invests a
 * fixed amount in each, and `minAmount` is the minimum of this amount. Otherwise, the server returns the minimum of the whole copy.
 */
export const copyLimits = (bot: PublishedBot, isFixed = false): ServerQuery<CopyLimits> => ({
  key: ['copyTerms', bot.type, bot.id, isFixed],
  // Any amount will do, as the response is only used for its limits.
  queryFn: () =>
    creationParametersOf(
      bot,
      '1',
      isFixed ? { follow_type: CopyBotOrderFollowType.FIX_AMOUNT, once_amount: '1' } : {},
    ).pipe(switchMap((parameters) => limitsOf(bot, parameters))),
});
