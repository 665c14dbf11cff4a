import { map, type Observable } from 'rxjs';
import { displayedPairOf, displaySettingsOf } from '@/bot/read/displayedPair';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, queryWithBody } from '@/network/request/requests';
import { isRecord } from '@/network/values';

/** Adds the price range of a leader's changed grid as users see it: `topForUI` and `bottomForUI`. */
const withDisplayedRange = (record: Data) => {
  const { top, bottom } = record;
  const [base, quote] = [String(record.base), String(record.quote)];
  const { mode } = displaySettingsOf(record, { base, quote });
  if (mode !== GridFuturesMode.coin_m) return { ...record, mode, topForUI: top, bottomForUI: bottom };
  const pair = displayedPairOf(base, quote, mode);
  const decimals = SymbolDataProvider.getSymbol(pair.base, pair.quote) ?? { precision: 2 };
  const toDisplayPrice = (price: unknown) =>
    typeof price === 'string' || typeof price === 'number' ? parsePriceForMode(price, decimals, mode) : price;
  // Prices of coin-margined pairs are displayed inverted, as 1 ÷ price, so the lower limit becomes the upper one.
  return { ...record, mode, topForUI: toDisplayPrice(bottom), bottomForUI: toDisplayPrice(top) };
};

interface CopyReference {
  /** Id of the copy, not of the leader's bot. */
  hm_order_id: string;
  hm_order_type: string;
  /** Time up to which the user has seen the leader's transfers, in milliseconds. */
  timestamp?: number;
}

/** Changes by the leaders of copied bots, by the id of the copy. */
export const fetchOrderNotificationList = (body: { order_list: CopyReference[] }): Observable<Data> =>
  queryWithBody(`${hosts().kolTApi}/order_notification_list`, body, { authType: AuthType.Access }).pipe(
    map((notices) =>
      Object.fromEntries(
        Object.entries(toRecordOrEmpty(notices)).map(([id, notice]) => [
          id,
          isRecord(notice) && isRecord(notice.adjust_params)
            ? { ...notice, adjust_params: withDisplayedRange(notice.adjust_params) }
            : notice,
        ]),
      ),
    ),
  );
