import { map } from 'rxjs';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, omitEmptyFields, queryWithBody } from '@/network/request/requests';

/**
 * Market signals that can start rounds of a bot, by its type (such as "martingale") and its pairs. `areAllSymbols` selects all pairs
 * instead of `symbols`.
 */
export const queryMultiCoinsSignalList = (
  hm_order_type: string,
  symbols: readonly string[],
  areAllSymbols = false,
  signal_type?: string,
) =>
  queryWithBody(
    `${hosts().signalHost}/signal/multi_list`,
    { hm_order_type, symbols, filter_option_all_symbols: areAllSymbols, ...omitEmptyFields({ signal_type }) },
    { authType: AuthType.Access },
  ).pipe(map(toRecordOrEmpty));
