import { map } from 'rxjs';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendQuery } from '@/network/request/requests';

/** Amount that can still be invested in the arbitrage of a coin. Undefined if the server has no limit. */
const queryRemainInvestQuota = (base: string, quote: string) =>
  sendQuery(`${hosts().tradingBotApiHost}/fsa/remain_invest/`, { base, quote }).pipe(
    map((response) => toOptionalText(toRecordOrEmpty(response).remain_invest)),
  );

const unlimitedCoins: ReadonlySet<string> = new Set(['BTC', 'ETH']);

/** Remaining quota of a coin. Undefined while loading, and without a limit. */
export const useRemainInvest = (base: string, quote: string, isActive: boolean): string | undefined =>
  useQuery({
    key: ['arbitrageQuota', base, quote],
    queryFn: () => queryRemainInvestQuota(base, quote),
    enabled: isActive && !unlimitedCoins.has(base),
  }).data;
