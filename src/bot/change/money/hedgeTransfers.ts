import { catchError, map } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { askWithBody, type Fields, hosts } from '@/trade_api/requests';
import { useCheck } from '../useCheck';
import type { Direction } from './margin';

// Both grids of a hedge stand on the same money. It moves as that of any bot: `moveMargin`, `withdrawProfit`.

export interface HedgeCheckInfo {
  check_result: boolean;
  reason?: string;
  /** The most that can leave. */
  max_amount?: string;
  /** 0: can't be liquidated. */
  long_estimate_liquidation_price_after?: string;
  short_estimate_liquidation_price_after?: string;
}

const check = (id: string, name: string, body: Fields) =>
  askWithBody<HedgeCheckInfo>(`${hosts().tradingBotApiHost}/future_hedge_grid/${id}/${name}/`, body, {
    authType: AuthType.Access,
  });

export const hedgeGridMarginSettingCheckAPI = (id: string, body: Fields) =>
  check(id, 'margin_transfer_check', body);
export const queryCheckInfoApi = (id: string, body: Fields) => check(id, 'profit_transfer_check', body);

/** Where a hedge would be liquidated with another margin, and how much of it can leave. Nothing is asked without a move. */
export const useHedgeGridMarginCheckInfo = (
  bot: ExchangeOrder,
  move: { direction: Direction; amount: string } | undefined,
) => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  const choice = move && { type: move.direction, extra_margin: move.amount || '0' };
  return useCheck(bot, 'margin', choice, (wanted, price) =>
    hedgeGridMarginSettingCheckAPI(bot.id, {
      ...wanted,
      ...(long && { long_open_price: price }),
      ...(short && { short_open_price: price }),
    }),
  );
};

/** The same for profit that leaves. When an amount can't be judged, the most that can leave is told nevertheless. */
export const useCheckInfo = (bot: ExchangeOrder, profit: string | undefined) =>
  useCheck(bot, 'profit', profit === '' ? '0' : profit, (wanted, price) => {
    const ask = (amount: string) =>
      queryCheckInfoApi(bot.id, { profit: amount, long_open_price: price, short_open_price: price });
    return ask(wanted).pipe(
      catchError(() =>
        ask('0').pipe(map(({ max_amount }): HedgeCheckInfo => ({ check_result: false, max_amount }))),
      ),
    );
  });
