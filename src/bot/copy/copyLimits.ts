import { catchError, from, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { hedgeTradeInfoOf, type TradeInfo, tradeInfoOf } from '@/bot/futuresGrid/tradeInfo';
import { gridPriceReserve } from '@/bot/grid/gridQueries';
import { isPositive } from '@/bot/isPositive';
import { kindOf } from '@/bot/kinds/kinds';
import { listingOf } from '@/bot/list/listings';
import { martingaleTradeInfoOf } from '@/bot/martingale/checkCreation';
import { minimumWithReserve, roundedMinimum, serverMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import type { CoinRatio } from '@/bot/published/coinRatios';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { gridOf } from '@/bot/read/gridOf';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { isUnknown } from '@/change/change';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { debounceQuery } from '@/network/query/debounceQuery';
import type { Fields } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { copiedSettingsKey } from './isStillAsDisplayed';
import { describeCopy } from './orderActions';
import { minTotalInvestment } from './splitInvestment';

// How much the user can invest in a copy of another user's bot, and the liquidation prices of the copy. The server calculates both
// from the parameters with which it would create the copy.

type CopiedBot = Pick<PublishedBot, 'id' | 'type'>;

/** Asks the server for the parameters with which it would create a copy. This starts nothing. */
const creationParametersOf = (
  { id, type }: CopiedBot,
  amount: string,
  settings: Fields = {},
): Observable<Fields> =>
  describeCopy({ hm_order_type: type, copy_hm_order_id: id, amount, ...settings }).pipe(
    map(({ payload: { hm_order_data, ...otherFields } }) => ({
      ...otherFields,
      ...(isRecord(hm_order_data) && hm_order_data),
    })),
  );

/** Whether a closed bot can still be copied. The request starts nothing. */
export const canCopyClosedBot = ({ id, type }: CopiedBot): ServerQuery<boolean> => ({
  key: ['canCopyEnded', type, id],
  queryFn: () =>
    // Any amount will do, as only a rejection matters.
    describeCopy({ hm_order_type: type, copy_hm_order_id: id, amount: '1' }).pipe(
      map(() => true),
      // Without a response, it is unknown whether the bot can be copied.
      catchError((error: unknown) => (isUnknown(error) ? throwError(() => error) : of(false))),
    ),
});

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

/** `request`: the parameters with which the server would create the copy, from `creationParametersOf`. */
const limitsOf = (
  { type, order, ratios, precision }: PublishedBot,
  request: Fields,
): Observable<Partial<CopyLimits>> => {
  // The minimum applies to each coin. The investment is split among the coins, so the smallest share must reach it.
  const totalMinimumOf = (minAmount?: string) =>
    isPositive(minAmount)
      ? minTotalInvestment(minAmount, ratios.length ? ratios : planRatios(request))
      : undefined;
  // For futures grids, the server returns the limits with the liquidation prices. Like the form for new ones, this adds no reserve
  // to the minimum.
  if (kindOf(type)?.service.hasCopyLimits)
    return tradeInfoOf(request).pipe(
      map(({ min_investment, max_investment: maxAmount }) => {
        const minAmount = totalMinimumOf(min_investment);
        return { minAmount: minAmount && roundedMinimum(minAmount, precision), maxAmount };
      }),
    );
  // Some bots are earn products, which are sold in limited amounts: `invest_max` is the amount that is still available.
  const isProduct = listingOf(type)?.copySource === 'product';
  const maxAmount = isProduct ? toOptionalText(request.invest_max) : undefined;
  if (isProduct && !isPositive(maxAmount)) return of({ isSoldOut: true });
  return from(serverMinInvestment(type, request).queryFn()).pipe(
    map(totalMinimumOf),
    map((minAmount) => ({
      // Includes a reserve, as the minimum can rise with the price until the user confirms. Spot grids have their own factor.
      minAmount: minAmount && minimumWithReserve(minAmount, precision, gridOf(order) && gridPriceReserve),
      maxAmount,
    })),
  );
};

/**
 * Minimum and maximum investment in a copy. `isFixed`: the copy of a lead trader invests a fixed amount in each strategy, for
 * which the minimum applies. Otherwise, the smallest strategy has to reach it with its part of the investment.
 */
export const copyLimits = (bot: PublishedBot, isFixed = false): ServerQuery<CopyLimits> => ({
  key: ['copyTerms', bot.type, bot.id, isFixed],
  // Any amount will do, as the response is only used for its limits.
  queryFn: () =>
    creationParametersOf(
      bot,
      '1',
      isFixed ? { follow_type: CopyBotOrderFollowType.FIX_AMOUNT, once_amount: '1' } : {},
    ).pipe(switchMap((request) => limitsOf(bot, request))),
});

/** Returns the request for the liquidation prices, which differs by type of bot. */
const tradeInfoFor = (order: PublishedBot['order']) => {
  if (order.exchangeMTGFuturesOrder) return martingaleTradeInfoOf;
  return order.exchangeGridV4FuturesHedgeGridOrder ? hedgeTradeInfoOf : tradeInfoOf;
};

/**
 * Liquidation prices of a copied futures bot with this investment. `price` is the current one. Like the leader's
 * settings, it is only part of the key, so that a change causes a new request.
 */
export const copyTradeInfo = (
  bot: Pick<PublishedBot, 'id' | 'type' | 'order'>,
  amount: string,
  price: string | undefined,
): ServerQuery<TradeInfo> => ({
  key: ['copyRisk', bot.type, bot.id, amount, price, copiedSettingsKey(bot.order)],
  queryFn: debounceQuery(() => creationParametersOf(bot, amount).pipe(switchMap(tradeInfoFor(bot.order)))),
});
