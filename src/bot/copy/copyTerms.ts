import { catchError, from, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { type TradeInfo, tradeInfoOf } from '@/bot/futuresGrid/tradeInfo';
import { gridRoom } from '@/bot/grid/questions';
import { isPositive } from '@/bot/isPositive';
import { kindOf } from '@/bot/kinds/kinds';
import { listingOf } from '@/bot/list/listings';
import { exactMinimum, leastInvestment, shownMinimum } from '@/bot/orderSize/leastInvestment';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { isUnknown } from '@/change/change';
import { textOf } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { whileTyped } from '@/network/query/whileTyped';
import type { Fields } from '@/network/request/ask';
import { isRecord } from '@/network/values';
import { takenOver } from './beginsAsRead';
import { describeCopy } from './copyRequest';
import { leastWhole } from './splitInvestment';

type Copied = Pick<PublishedBot, 'id' | 'type'>;

/** The very settings with which a copy would start. */
const requestOf = ({ id, type }: Copied, amount: string): Observable<Fields> =>
  describeCopy({ hm_order_type: type, copy_hm_order_id: id, amount }).pipe(
    map(({ payload: { hm_order_data, ...about } }) => ({
      ...about,
      ...(isRecord(hm_order_data) && hm_order_data),
    })),
  );

/** Some bots can still be copied when they have ended. To ask how that is done begins nothing. */
export const canCopyEnded = ({ id, type }: Copied): Question<boolean> => ({
  key: ['canCopyEnded', type, id],
  ask: () =>
    describeCopy({ hm_order_type: type, copy_hm_order_id: id, amount: '1' }).pipe(
      map(() => true),
      catchError((error: unknown) => (isUnknown(error) ? throwError(() => error) : of(false))),
    ),
});

/** How much a copy takes. */
export interface CopyTerms {
  /** Nothing while nobody knows it. */
  least?: string;
  most?: string;
  /** What it would buy is sold out. */
  isSoldOut?: boolean;
}

const limitsOf = (
  { type, order, ratios, precision }: PublishedBot,
  request: Fields,
): Observable<Partial<CopyTerms>> => {
  const whole = (least?: string) => (isPositive(least) ? leastWhole(least, ratios) : undefined);
  if (kindOf(type)?.service.tellsLimits)
    return tradeInfoOf(request).pipe(
      map(({ min_investment, max_investment: most }) => {
        const least = whole(min_investment);
        return { least: least && exactMinimum(least, precision), most };
      }),
    );
  const isProduct = listingOf(type)?.copiedBy === 'product';
  const most = isProduct ? textOf(request.invest_max) : undefined;
  if (isProduct && !isPositive(most)) return of({ isSoldOut: true });
  return from(leastInvestment(type, request).ask()).pipe(
    map(whole),
    map((least) => ({ least: least && shownMinimum(least, precision, gridOf(order) && gridRoom), most })),
  );
};

/** The least and the most that can go into a copy. */
export const copyTerms = (bot: PublishedBot): Question<CopyTerms> => ({
  key: ['copyTerms', bot.type, bot.id],
  ask: () => requestOf(bot, '1').pipe(switchMap((request) => limitsOf(bot, request))),
});

/**
 * Where a copy of a futures grid would be liquidated with so much money, if it began at about this price. Its leader can change
 * what it begins with, and so that price, too.
 */
export const copyRisk = (
  bot: Pick<PublishedBot, 'id' | 'type' | 'order'>,
  amount: string,
  price: string | undefined,
): Question<TradeInfo> => ({
  key: ['copyRisk', bot.type, bot.id, amount, price, takenOver(bot.order)],
  ask: whileTyped(() => requestOf(bot, amount).pipe(switchMap(tradeInfoOf))),
});
