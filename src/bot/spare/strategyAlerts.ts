// Spare: no page uses these requests at present, but the server supports them, and `TradeAPIImpl` offers them. They load earlier
// alerts of an expert's trading strategy: signals to buy or sell.

import { map } from 'rxjs';
import { strategyUrl, withAge } from '@/community/strategies/strategyRequests';
import { now } from '@/network/clock/now';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, queryWithBody, sendQuery } from '@/network/request/requests';

/** Earlier alerts of an expert's strategy for the given pairs. */
export const queryKolStrategyHistorySignals = (
  id: string,
  pairs: readonly { base: string; quote: string }[],
  lang: string,
) =>
  queryWithBody(
    strategyUrl(id, `history_alert/?lang=${encodeURIComponent(lang)}`),
    { symbols: pairs.map(({ base, quote }) => `${base}_${quote}`) },
    { authType: AuthType.Access },
  );

/** The last alert of a strategy before `time` in the query (milliseconds). `base` limits it to a coin. */
export const queryStrategySignal = (id: string, query: Fields) =>
  sendQuery(strategyUrl(id, 'previous_alert/'), query).pipe(map((alert) => withAge(alert, now())));

export const queryStrategySignalById = (id: string, alertId: string) =>
  sendQuery(strategyUrl(id, `alert/${alertId}`)).pipe(map((alert) => withAge(alert, now())));
