// Spare: requests for balances and their conversion. No page uses them at present, but they belong to the interface of this area:
// `TradeAPIImpl` offers them.

import { map } from 'rxjs';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { toWire } from '@/market/ticker/askTickers';
import { toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import { unwrapEnvelope } from '@/network/request/keyResolver';
import { hosts, poll, queryWithBody } from '@/network/request/requests';
import { signer, spotUrl } from '@/spot/orders/orderRecords';

/** Balance of a perpetual. `market`: by default the app's own exchange. */
export const fetchFutureSymbolBalance = (symbol: string, market: string = ExchangeID.VIZEDIR2) =>
  signer()
    .getSignRequestV2('GET', `${hosts().publicApiHost}/${market}/swap/private/balance/?symbol=${symbol}`)
    .pipe(
      map(({ code, message, data }) => {
        if (code !== 0 || !data) throw message ?? 'cannot get swap balance';
        return Object.entries(toRecordOrEmpty(toRecordOrEmpty(data).currencies)).map(
          ([currency, balance]) => {
            const row = toRecordOrEmpty(balance);
            return {
              currency,
              // Without ".PERP" at the end.
              currencyAlias: currency.slice(0, -5),
              fullName: currency,
              balanceType: 'SWAP',
              available: toNumberOrNaN(row.free),
              frozen: toNumberOrNaN(row.used),
              balance: toNumberOrNaN(row.total),
              usdPrice: toNumberOrNaN(row.usd_price),
              usdChangePercent: toNumberOrNaN(row.usd_change_percent),
              btcPrice: toNumberOrNaN(row.btc_price),
              btcChangePercent: toNumberOrNaN(row.btc_change_percent),
            };
          },
        );
      }),
    );

/** Converts a stablecoin into another. */
export const convertStableCoin = (
  source_coin: string,
  target_coin: string,
  source_amount: string,
  requestId?: string,
) =>
  signer()
    .getSignRequestV2('POST', spotUrl('/convert/'), { source_coin, target_coin, source_amount }, requestId)
    .pipe(map(unwrapEnvelope));

/** Values of coins in US dollars, from the service at `url`. `mbq` stands for market, base and quote. */
export const _getBalanceCurrency = (coins: readonly string[], url: string) =>
  queryWithBody(url, { mbq: coins.map((base) => toWire({ base, quote: 'USD' })) });

/** The same values, requested every 5 seconds. */
export const _getBalanceCurrencyRequestObservable = (coins: readonly string[], url: string) =>
  poll(5000, () => _getBalanceCurrency(coins, url));
