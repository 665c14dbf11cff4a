import { defer, type Observable, switchMap, timer } from 'rxjs';
import { openPriceOf, useHasPrice } from '@/bot/latestPrice';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { dataOf, defineRecord, flag, text, texts } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

/** What all checks tell, and some tell more. Prices are those of the traded pair; 0: can't be liquidated. */
export const checkFields = {
  check_result: flag(),
  /** Why it is refused. */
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

/** Some checks tell no verdict: what isn't refused for a reason may be sent, and is judged once more then. */
export const withVerdict =
  <Info extends { check_result: boolean; reason: string | undefined }>(read: (answer: unknown) => Info) =>
  (answer: unknown): Info => {
    const info = read(answer);
    const { check_result: told } = dataOf(answer);
    return told === undefined || told === null ? { ...info, check_result: info.reason === undefined } : info;
  };
export const readCheck = withVerdict(defineRecord(checkFields));

/** What the servers say of a change before it is made. */
export interface CheckInfo extends Partial<ReturnType<typeof readCheck>> {
  check_result: boolean;
}

export interface Checked<Info> {
  /** The answer to exactly what is shown: one for an older amount never gets here. */
  info?: Info;
  error?: unknown;
  isLoading: boolean;
}

/** Milliseconds in which its user has typed nothing more. */
const pause = 500;
/** The price moves on, and the answer with it. */
const period = 5000;

/** With what the keys of a bot's checks begin. */
export const checksOf = (id: string) => ['botCheck', id] as const;

/** Asks the servers what a change would come to, as often as the choice changes, and from time to time for a new price. */
export const useChangePreview = <Choice, Info>(
  bot: Pick<ExchangeOrder, 'id' | 'base' | 'quote'>,
  what: string,
  choice: Choice | undefined,
  ask: (choice: Choice, openPrice: string) => Observable<Info>,
  needsPrice = true,
): Checked<Info> => {
  const hasPrice = useHasPrice(bot);
  const { data, error, isLoading } = useQuery({
    key: [...checksOf(bot.id), what, choice],
    ask: () =>
      timer(pause).pipe(
        switchMap(() =>
          defer(() => {
            if (choice === undefined) throw new Error('There is nothing to check');
            return ask(choice, needsPrice ? openPriceOf(bot) : '');
          }),
        ),
      ),
    enabled: choice !== undefined && (hasPrice || !needsPrice),
    pollEvery: period,
  });
  return { info: error ? undefined : data, error: error ?? undefined, isLoading };
};
