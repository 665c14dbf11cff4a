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

/** Money of the exchange in the user's running bots, such as a bonus. Earn products have theirs in the balances. */
export const trialFunds: ServerQuery<TrialFund[]> = {
  key: ['trialFunds'],
  queryFn: () =>
    sendQuery(`${hosts().balanceApiHost}/trial_fund/`, {}, { authType: AuthType.AccessAndSpot }).pipe(
      map((response) => toRecordList(toRecordOrEmpty(response).strategies).map(readTrialFund)),
    ),
};

/** Money of the exchange in a bot. Undefined while loading, or if there is none. */
export const useTrialFund = (botId: string): TrialFund | undefined =>
  useQuery({ ...trialFunds, enabled: useIsLogin() }).data?.find(
    ({ balance }) => balance.strategy_id === botId,
  );

/** Value of the exchange's money in all bots, in US dollars. */
export const useTrialFundValue = (prices: Prices = {}): string =>
  SafeDecimal.sum(
    0,
    ...(useQuery({ ...trialFunds, enabled: useIsLogin() }).data ?? []).map(({ coin, init_balance }) =>
      new SafeDecimal(init_balance).times(prices[coin ?? '']?.price_in_usd ?? 'NaN'),
    ),
  ).toFixed();
