import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageFocused } from '@/base/activity/usePageActive';
import { type DayProfit, type SupportProfitDay, readDayProfit } from '@/earn/records/profitLine';
import { earnService } from '@/earn/requests/olderService';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { malformedReplyError } from '@/network/request/reply';
import { isRecord } from '@/network/values';

const { ask: queryDual } = earnService('dual', 'FMHost');

type ProfitLine = ReadonlyMap<string, DayProfit[]>;

/** Daily profit of dual investments, by coin. */
export const useStructuredHistoryProfit = (days: SupportProfitDay) =>
  useQuery<ProfitLine>({
    key: ['structuredProfit', days],
    queryFn: () =>
      queryDual('profit_line/', { interval: `${days}day` }).pipe(
        map((response) => {
          const { list } = toRecordOrEmpty(response);
          if (!isRecord(list)) throw malformedReplyError(response);
          return new Map(
            Object.entries(list).map(([coin, series]) => [coin, toRecordList(series).map(readDayProfit)]),
          );
        }),
      ),
    // A list, as `&&` could skip the second hook.
    enabled: [useIsLogin(), usePageFocused()].every(Boolean),
  });

interface CoinProfit {
  coin: string;
  amount: Numeric;
  /** Settlement price of the coin. Undefined while unknown. */
  delivery?: Numeric;
}

/** Whether the coin is always worth one dollar. */
const isDollar = ({ coin }: CoinProfit) => dollarCoinsFor('price').includes(coin);

/** A day's profit in USD, and the coins it consists of. The total is undefined if a price is missing. */
export const structuredDayProfit = (rows: readonly CoinProfit[]) => {
  const usdCoins = rows.filter(isDollar);
  const notUsdCoins = rows.filter((row) => !isDollar(row));
  const total = rows.reduce<SafeDecimal | undefined>((sum, row) => {
    const price = isDollar(row) ? 1 : row.delivery;
    return price === undefined ? undefined : sum?.plus(new SafeDecimal(row.amount).times(price));
  }, new SafeDecimal(0));
  return { usdCoins, notUsdCoins, total: total?.toFixed() };
};
