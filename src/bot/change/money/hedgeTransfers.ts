import { catchError, map } from 'rxjs';
import { type PreviewInfo, useChangePreview, withDefaultResult } from '@/bot/change/useChangePreview';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { defineRecord, flag, maxWithdrawable, text } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, queryWithBody } from '@/network/request/requests';
import type { Direction } from './margin';

// Both grids of a hedge share their margin. For transfers see `transferMargin` and `withdrawProfit`.

const readHedgeCheck = withDefaultResult(
  defineRecord({
    /** Whether the server would accept the transfer. */
    check_result: flag(),
    reason: text(),
    max_amount: maxWithdrawable,
    // "0" for a grid that can't be liquidated.
    long_estimate_liquidation_price_after: text(),
    short_estimate_liquidation_price_after: text(),
  }),
);
export type HedgeCheckInfo = Partial<ReturnType<typeof readHedgeCheck>> & Pick<PreviewInfo, 'check_result'>;

const fetchPreview = (id: string, name: string, body: Fields) =>
  queryWithBody(`${hosts().tradingBotApiHost}/future_hedge_grid/${id}/${name}/`, body, {
    authType: AuthType.Access,
  }).pipe(map(readHedgeCheck));

/** `long_open_price` and `short_open_price` in the requests are the latest price, despite their names. */
export const hedgeGridMarginSettingCheckAPI = (id: string, body: Fields) =>
  fetchPreview(id, 'margin_transfer_check', body);
export const queryCheckInfoApi = (id: string, body: Fields) =>
  fetchPreview(id, 'profit_transfer_check', body);

/** Preview of a margin change: new liquidation prices and maximum withdrawal. No request while `marginChange` is undefined. */
export const useHedgeGridMarginCheckInfo = (
  bot: ExchangeOrder,
  marginChange: { direction: Direction; amount: string } | undefined,
) => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  const choice = marginChange && { type: marginChange.direction, extra_margin: marginChange.amount || '0' };
  return useChangePreview(bot, 'margin', choice, (requested, latestPrice) =>
    hedgeGridMarginSettingCheckAPI(bot.id, {
      ...requested,
      ...(long && { long_open_price: latestPrice }),
      ...(short && { short_open_price: latestPrice }),
    }),
  );
};

/** Preview of a withdrawal of profit. No request while `profit` is undefined. */
export const useCheckInfo = (bot: ExchangeOrder, profit: string | undefined) =>
  useChangePreview(bot, 'profit', profit === '' ? '0' : profit, (requested, latestPrice) => {
    const fetchFor = (amount: string) =>
      queryCheckInfoApi(bot.id, {
        profit: amount,
        // Unlike for margin changes, the server requires both prices, even if only one grid is running.
        long_open_price: latestPrice,
        short_open_price: latestPrice,
      });
    return fetchFor(requested).pipe(
      // The server can reject an amount with an error instead of a preview. The preview for 0 then still contains the maximum. If the
      // connection was lost instead, this second request fails, too, and the view gets its error.
      catchError(() =>
        fetchFor('0').pipe(map(({ max_amount }): HedgeCheckInfo => ({ check_result: false, max_amount }))),
      ),
    );
  });
