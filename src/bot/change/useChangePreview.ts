import { defer, type Observable, switchMap, timer } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useHasPrice } from '@/market/ticker/latestPrice';
import { defineRecord, flag, text, texts, toRecordOrEmpty } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { requireLatestPrice } from './requestPrices';

// Before the user changes a running bot, the server checks the change and estimates its effects, such as new liquidation prices.
// Its response is called a preview.

/**
 * Fields of all previews. `…_up` and `…_down` are the liquidation prices above and below the current price, 0 if there is none.
 * `…_after` are values after the change. Prices are those that the exchange trades at. Pages show the inverted price for
 * coin-margined pairs.
 */
export const previewFields = {
  /** Whether the server would accept the change. */
  check_result: flag(),
  /** Reason of a rejection. */
  reason: text(),
  ...texts(
    'estimate_liquidation_price_up',
    'estimate_liquidation_price_down',
    'estimate_liquidation_price_up_after',
    'estimate_liquidation_price_down_after',
    'estimate_position_after',
    'estimate_position_open_price_after',
  ),
};

/**
 * Corrects `check_result` for responses that omit it, which `flag()` has read as false: such a change is accepted unless the server
 * gives a `reason`.
 */
export const withDefaultResult =
  <Preview extends { check_result: boolean; reason: string | undefined }>(
    parse: (response: unknown) => Preview,
  ) =>
  (response: unknown): Preview => {
    const preview = parse(response);
    const { check_result: received } = toRecordOrEmpty(response);
    const isMissing = received === undefined || received === null;
    return isMissing ? { ...preview, check_result: preview.reason === undefined } : preview;
  };
export const parsePreview = withDefaultResult(defineRecord(previewFields));

/** Result of the server's check before a change is made. */
export interface PreviewInfo extends Partial<ReturnType<typeof parsePreview>> {
  check_result: boolean;
}

export interface PreviewResult<Info> {
  /** Matches the displayed values: responses for earlier input are dropped. */
  info?: Info;
  error?: unknown;
  isLoading: boolean;
}

/** Milliseconds without input before the request. */
const inputDelay = 500;
/** Milliseconds between requests, as the result changes with the price. */
const refreshInterval = 5000;

/** Prefix of the cache keys for a bot's previews. */
export const previewKeyOf = (id: string) => ['botCheck', id] as const;

/**
 * Requests the preview of a change after each input, and repeatedly for the current price. `changeKind` separates the cached
 * previews of a bot. Without a `choice`, nothing is requested. `fetchPreview` receives the current price, or an empty text if
 * `needsPrice` is false.
 */
export const useChangePreview = <Choice, Info>(
  bot: Pick<ExchangeOrder, 'id' | 'base' | 'quote'>,
  changeKind: string,
  choice: Choice | undefined,
  fetchPreview: (choice: Choice, latestPrice: string) => Observable<Info>,
  { needsPrice = true } = {},
): PreviewResult<Info> => {
  const hasPrice = useHasPrice(bot);
  const { data, error, isLoading } = useQuery({
    key: [...previewKeyOf(bot.id), changeKind, choice],
    queryFn: () =>
      timer(inputDelay).pipe(
        switchMap(() =>
          defer(() => {
            if (choice === undefined) throw new Error('There is nothing to check');
            return fetchPreview(choice, needsPrice ? requireLatestPrice(bot) : '');
          }),
        ),
      ),
    enabled: choice !== undefined && (hasPrice || !needsPrice),
    refetchInterval: refreshInterval,
  });
  return { info: error ? undefined : data, error: error ?? undefined, isLoading };
};
