/*
 * Reads the risk plan of arbitrage bots and lets the user join it. The cached query and the join
 * share one address and one reader, `queryPlan`, so both judge membership by the same `joined`
 * flag. After a join, the cached plan is refreshed.
 */
import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { defineRecord, flag, id, list, text } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';

/**
 * A function, so the host is looked up for each request. The trailing slash matters: `join/` is
 * appended directly.
 */
const url = () => `${hosts().tradingBotApiHost}/fsa/risk_plan/`;

/** The server explains the plan, as the exchange can change its terms at any time. */
const readPlan = defineRecord({
  isJoined: flag('joined'),
  description: id(),
  list: list(defineRecord({ title: id(), description: id(), url: text() })),
});
export type RiskPlan = ReturnType<typeof readPlan>;

const queryPlan = () => sendQuery(url(), {}).pipe(map(readPlan));

/** Plan that protects arbitrage bots, and whether the user has joined it. */
export const riskPlan: ServerQuery<RiskPlan> = { key: ['arbitrageRiskPlan'], queryFn: queryPlan };

export const riskPlanLockKey = 'bot/riskPlan';

export const joinRiskPlan = () =>
  change({
    lockKey: riskPlanLockKey,
    kind: 'bot.riskPlan',
    choice: {},
    precondition: noPrecondition('joins once, however often it is sent'),
    // The second function reads the plan from the server, not from the cache: `{}` if the user has
    // joined, otherwise `undefined`.
    steps: (_choice, { send }) =>
      send<unknown>(
        (once) => sendChange(`${url()}join/`, {}, { once }),
        () => queryPlan().pipe(map(({ isJoined }) => (isJoined ? {} : undefined))),
      ),
    onOutcome: (outcome) => {
      // Runs for every outcome, failures included, and isn't awaited, so the report doesn't wait
      // for the refresh.
      void queries.refresh(riskPlan.key);
      reportOutcome($st('arbitrage_plan_joined'))(outcome);
    },
  });
