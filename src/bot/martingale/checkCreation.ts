import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { TradeInfo } from '@/bot/futuresGrid/tradeInfo';
import { botUrl } from '@/bot/kinds/botPaths';
import { type Data, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { queryWithBody } from '@/network/request/requests';

/** Requests a check of a futures martingale before it is created. */
export const checkCreation = (request: Data) =>
  queryWithBody(botUrl('create', ExchangeOrderType.futures_martingale, 'check/'), request, {
    authType: AuthType.Access,
  }).pipe(map(toRecordOrEmpty));

/** Liquidation price of a new futures martingale, in the format of futures grids. A martingale has only one. */
export const martingaleTradeInfoOf = (request: Data): Observable<TradeInfo> =>
  checkCreation(request).pipe(
    map((response) => {
      const price = toOptionalText(response.estimate_liquidation_price) ?? '';
      return { estimate_liquidation_price_up: price, estimate_liquidation_price_down: price };
    }),
  );
