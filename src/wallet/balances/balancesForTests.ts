import { firstValueFrom, map } from 'rxjs';
import { type Data, defineRecord, list, nested, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

const readBalances = defineRecord({
  prices: { read: toRecordOrEmpty },
  // Despite its name, it contains all balances except the futures account: spot, bots, cards and earn products.
  bot_account: nested(
    defineRecord({
      detail: list(({ type, list: rows }: Data) => ({ type, list: rows as Data[] })),
    }),
  ),
});

/** The user's balances outside of the futures account, and a function for the price of a coin in US dollars. */
export const balancesForTests = () =>
  firstValueFrom(
    sendQuery(`${hosts().balanceApiHostV2}/balances_full`, {}, { authType: AuthType.FullToken }).pipe(
      map(readBalances),
      map(({ prices, bot_account }) => ({
        groups: bot_account.detail,
        rows: bot_account.detail.flatMap((group) => group.list),
        priceOf: (coin = '') => Number(toRecordOrEmpty(prices[coin]).price_in_usd),
      })),
    ),
  );

/** USDT available to start bots. */
export const availableUsdt = async () => {
  // The first group is the spot account.
  const { groups } = await balancesForTests();
  return Number(groups[0]?.list.find(({ coin }) => coin === 'USDT')?.free);
};
