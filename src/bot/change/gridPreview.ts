import { map, type Observable } from 'rxjs';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, queryWithBody } from '@/network/request/requests';

/** Requests the preview of a futures grid change. `check` is its endpoint, such as "leverage_check". */
export const fetchGridPreview = <Info>(
  id: string,
  check: string,
  body: Fields,
  read: (response: unknown) => Info,
): Observable<Info> =>
  queryWithBody(`${hosts().tradingBotApiHost}/future_grid_v4/${id}/${check}/`, body, {
    authType: AuthType.Access,
  }).pipe(map(read));

/** Formats the latest price for a preview request, which needs it as `open_price`. Throws if it is unknown. */
export const requirePriceText = (open_price: Numeric | undefined): string => {
  if (!isPositive(open_price)) throw { code: -1, message: 'no open price' };
  return new SafeDecimal(open_price).toFixed();
};
