/*
 * Loads one page of bot balances per call through a signed GET request, and reshapes each entry of
 * the answer's `strategies` list; passing the last `strategyId` back in continues the list.
 */
import { map } from 'rxjs';
import { requireList, toNumberOrNaN, toRecordList } from '@/network/answer/fields';
import { unwrapEnvelope } from '@/network/request/keyResolver';
import { signer, spotUrl } from './orderRecords';

/** Balances that bots use, in pages of 20. `strategy_id`: the last one of the previous page. */
export const fetchVelkorStrategyBalance = (strategy_id?: string) => {
  // Without an id the spread adds nothing; a plain `strategy_id: undefined` would be sent as the
  // text "undefined".
  const query = new URLSearchParams({ limit: '20', ...(strategy_id && { strategy_id }) });
  // A missing `free` or `frozen` becomes `NaN`, so it can't pass for a balance of 0.
  return signer()
    .getSignRequestV2('GET', `${spotUrl('/strategy_balance/')}?${query}`)
    .pipe(
      map((response) =>
        requireList(unwrapEnvelope(response), 'strategies').map((strategy) => ({
          strategyId: strategy.strategy_id,
          strategyTag: strategy.strategy_tag,
          balances: toRecordList(strategy.balances).map(({ coin, free, frozen }) => ({
            coin: String(coin),
            free: toNumberOrNaN(free),
            frozen: toNumberOrNaN(frozen),
          })),
        })),
      ),
    );
};
