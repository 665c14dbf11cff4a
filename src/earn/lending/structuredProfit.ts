import { map } from 'rxjs';
import { useIsFocused } from '@react-navigation/native';
import { useIsLogin } from '@/account/state/accountHooks';
import { AuthType } from '@/network/request/AuthType';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { type Data, numberOf, recordsOf } from '@/trade_api/orders/fields';
import { hosts, question } from '@/trade_api/requests';

/** For how many days profits are told. */
export enum SupportProfitDay {
  day7 = 7,
  day30 = 30,
  day90 = 90,
  day180 = 180,
}

/** What a day has brought. */
export interface ProfitPoint {
  timestamp: number;
  pnl: number;
}
type ProfitLine = ReadonlyMap<string, ProfitPoint[]>;

const toPoints = (series: unknown): ProfitPoint[] =>
  recordsOf(series).map(({ timestamp, amount }) => ({
    timestamp: numberOf(timestamp),
    pnl: numberOf(amount),
  }));

/** What dual investments have brought from day to day, by coin. */
export const useStructuredHistoryProfit = (days: SupportProfitDay) =>
  useQuery<ProfitLine>({
    key: ['structuredProfit', days],
    ask: () =>
      question<Data>(
        `${hosts().FMHost}/dual/profit_line/`,
        { interval: `${days}day` },
        { authType: AuthType.AccessAndSpot },
      ).pipe(
        map(
          ({ list }) =>
            new Map(
              Object.entries(isRecord(list) ? list : {}).map(([coin, series]) => [coin, toPoints(series)]),
            ),
        ),
      ),
    enabled: [useIsLogin(), useIsFocused()].every(Boolean),
  });

interface CoinProfit {
  coin: string;
  amount: Numeric;
  /** Its price; nothing while that isn't known. */
  delivery?: Numeric;
}

const isDollar = ({ coin }: CoinProfit) => dollarCoinsFor('price').includes(coin);

/** A day's profit in dollars, and the coins it is made of. Without all prices there is no sum. */
export const structuredDayProfit = (rows: readonly CoinProfit[]) => {
  const usdCoins = rows.filter(isDollar);
  const notUsdCoins = rows.filter((row) => !isDollar(row));
  const total = rows.reduce<SafeDecimal | undefined>((sum, row) => {
    const price = isDollar(row) ? 1 : row.delivery;
    return price === undefined ? undefined : sum?.plus(new SafeDecimal(row.amount).times(price));
  }, new SafeDecimal(0));
  return { usdCoins, notUsdCoins, total: total?.toFixed() };
};
