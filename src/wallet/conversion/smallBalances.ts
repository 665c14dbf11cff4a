import { defer, firstValueFrom, map, type Observable } from 'rxjs';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { expectUnchanged } from '@/change/precondition';
import { isTotalStillAcceptable } from '@/change/priceMoves';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { PricesUnavailableError, withPriceTimeout } from '@/change/requireLivePrice';
import {
  decimalTextField,
  defineRecord,
  id,
  requireList,
  toDecimalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { rowsSince } from '@/network/query/pagesUntil';
import { queries } from '@/network/query/queries';
import { malformedReplyError } from '@/network/request/reply';
import { sendChange, sendQuery } from '@/network/request/requests';
import { toListPage } from '@/wallet/history/tokenPage';
import { conversionLockKey } from './conversion';
import {
  conversionAuth,
  conversionRecords,
  conversionUrl,
  readConversion,
  refreshAfterConversion,
} from './conversionRecords';

/** Total received amount of a request, or `undefined` if there is no record of it. */
const findSmallConversion = (coins: readonly string[], toCoin: string, sent: SentRequest) =>
  rowsSince(
    (page_token) => conversionRecords(page_token).pipe(map(toListPage(readConversion))),
    'time',
    sent.since,
  ).pipe(
    map((records) => {
      // Each converted coin has its own record.
      const found = coins.flatMap(
        (coin) =>
          findCreatedRecord(
            records.filter(({ fromCoin }) => fromCoin === coin),
            sent,
            { id: 'id', requestId: 'requestId', time: 'time' },
            { toCoin },
          ) ?? [],
      );
      if (!found.length) return undefined;
      // The server converts all coins or none.
      if (found.length < coins.length) throw new Error('The list does not contain all coins yet');
      return found
        .reduce((sum, { toAmount }) => sum.plus(toAmount ?? Number.NaN), new SafeDecimal(0))
        .toFixed();
    }),
  );

const readSmall = defineRecord({ coin: id(), amount: decimalTextField(), received: decimalTextField() });

/** Balances that are small enough for `convertSmallBalances`, with the amount of `target` that each would bring. */
export const smallBalances = (target: string) => ({
  key: ['wallet', 'swap', 'small', target],
  queryFn: () =>
    sendQuery(`${conversionUrl()}/small_balances`, { target }, conversionAuth).pipe(
      map((response) => requireList(response, 'list').map(readSmall)),
    ),
});

interface SmallConversion {
  coins: string[];
  target: string;
  /** The displayed amount of each coin. */
  amounts: Record<string, string>;
  /** Total received amount that was displayed to the user. */
  received: string;
}

const loadSmallBalances = (target: string) =>
  withPriceTimeout(defer(() => queries.fetch({ ...smallBalances(target), staleTime: 0 })));

/** Stops if a balance has grown since it was displayed, as the server converts whole balances. */
const preconditionOf = ({ target, amounts }: SmallConversion) =>
  expectUnchanged<SmallConversion['amounts']>({
    displayed: amounts,
    // `requireReceivedAmount` loads the same data at the same time: both share one request.
    load: () =>
      loadSmallBalances(target).pipe(
        map((rows) => Object.fromEntries(rows.map(({ coin, amount }) => [coin, amount]))),
      ),
    isStillAcceptable: (now, seen) =>
      Object.entries(seen).every(([coin, amount]) => !new SafeDecimal(now[coin] ?? 0).greaterThan(amount)),
  });

/** Throws if the coins would bring clearly less than displayed. The server can't check that: the request only names the coins. */
const requireReceivedAmount = async ({ coins, target, received }: SmallConversion) => {
  const rows = await firstValueFrom(loadSmallBalances(target));
  const latest = coins.map((coin) => rows.find((row) => row.coin === coin)?.received ?? 0);
  if (SafeDecimal.sum(0, ...latest).isNaN()) throw new PricesUnavailableError();
  if (!isTotalStillAcceptable(latest, received)) throw new OutdatedError();
};

/**
 * Converts the whole balances of several coins into one, after a confirmation. Stops if they would now bring clearly less than the
 * displayed total (`requireReceivedAmount`), or if one has grown since it was displayed (`preconditionOf`).
 */
export const convertSmallBalances = (
  chosen: SmallConversion,
  confirm: Observable<boolean>,
  notify: (outcome: ChangeOutcome<string>) => void,
) =>
  change({
    lockKey: conversionLockKey,
    kind: 'wallet.convertSmall',
    choice: chosen,
    precondition: preconditionOf(chosen),
    // Leaves out the received amount, which changes with the prices.
    dedupeBy: ({ coins, target }) => [coins, target],
    steps: async (conversion, { confirmSending, check, send }) => {
      const { coins, target } = conversion;
      await check(() => requireReceivedAmount(conversion));
      await confirmSending(() => confirm);
      return send(
        (requestId) =>
          sendChange(
            `${conversionUrl()}/small_balances`,
            { coins, target, client_order_id: requestId },
            { ...conversionAuth, once: requestId },
          ).pipe(
            map((response) => {
              const received = toDecimalText(toRecordOrEmpty(response).received);
              if (received === 'NaN') throw malformedReplyError(response);
              return received;
            }),
          ),
        (sent) => findSmallConversion(coins, target, sent),
        { createsRecord: true },
      );
    },
    onOutcome: (outcome) => {
      refreshAfterConversion();
      notify(outcome);
    },
  });
