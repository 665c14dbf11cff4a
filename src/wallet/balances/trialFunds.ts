import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import {
  decimalTextField,
  defineRecord,
  nested,
  text,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import type { Prices } from './balanceRecords';

const readTrialFund = defineRecord({
  coin: text(),
  init_balance: decimalTextField(),
  /** The bot in which the money is. */
  balance: nested(defineRecord({ strategy_id: text() })),
});
type TrialFund = ReturnType<typeof readTrialFund>;

/**
 * Trial funds: money that the exchange lends to the user, such as a bonus. This query returns only the funds in running bots. Those
 * in earn products are part of the balances: see `calcTrialFund`.
 */
export const trialFunds: ServerQuery<TrialFund[]> = {
  key: ['trialFunds'],
  queryFn: () =>
    sendQuery(`${hosts().balanceApiHost}/trial_fund/`, {}, { authType: AuthType.AccessAndSpot }).pipe(
      map((response) => toRecordList(toRecordOrEmpty(response).strategies).map(readTrialFund)),
    ),
};

/** Trial funds in a bot. Undefined while loading, or if there are none. */
export const useTrialFund = (botId: string): TrialFund | undefined =>
  useQuery({ ...trialFunds, enabled: useIsLogin() }).data?.find(
    ({ balance }) => balance.strategy_id === botId,
  );

/** Value of the trial funds in all bots, in US dollars. "NaN" if a price is missing, as the sum would be too low without it. */
export const useTrialFundValue = (prices: Prices = {}): string =>
  SafeDecimal.sum(
    0,
    ...(useQuery({ ...trialFunds, enabled: useIsLogin() }).data ?? []).map(({ coin, init_balance }) =>
      new SafeDecimal(init_balance).times(prices[coin ?? '']?.price_in_usd ?? 'NaN'),
    ),
  ).toFixed();
