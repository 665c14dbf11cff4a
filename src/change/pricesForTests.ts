import { type Observable, Subject, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as toasts from '@/component/toast/toasts';
import { Network } from '@/network/request/Network';
import type { RequestOptions } from '@/network/request/RequestOptions';
import { PricesUnavailableError } from './requireLivePrice';

/** Requests that return prices or values of balances. */
const priceServices =
  /\/(get_tickers_index|indexes|small_balances|balances_full|structured_lend\/products|price)\b/;

/** The price fails to load, never arrives, or is worse for the user than the displayed one. */
type PriceEvent = 'gone' | 'hanging' | 'worse';

/** A test case: something that the user buys, sells or changes at a displayed price. */
export interface PriceTrial {
  /**
   * Does what the user does: fills in the form, reads the confirmation and confirms. While the user reads, it has to call and await
   * `whileReading`, in which the price changes.
   */
  act: (whileReading: () => Promise<unknown>) => Promise<unknown>;
  /** Factor of a price that is 5 % worse for the user than the displayed one: 1.05 for buyers, 0.95 for sellers. */
  worse: 1.05 | 0.95;
  /** Events after which the request is sent nevertheless. By default, each of them must prevent it. */
  despite?: readonly PriceEvent[];
}

const failure = { code: -1, message: 'No price' };

/** Ends all price requests with `end`. Returns a function that restores them. */
const interceptPrices = (end: () => Observable<never>) => {
  const { get, post } = Network;
  const interceptQueries =
    (ask: typeof get): typeof get =>
    (options: RequestOptions) =>
      // Requests with `once` change something: only queries for prices end early.
      !options.once && priceServices.test(options.url) ? end() : ask(options);
  Network.get = interceptQueries(get);
  Network.post = interceptQueries(post);
  return () => Object.assign(Network, { get, post });
};

/** Speeds up the timeouts of RxJS, which run on `setInterval`. Returns a function that restores them. */
const shortenTimeouts = () => {
  const { setInterval: begin } = globalThis;
  const shortened = (act: () => void, time = 0) => begin(act, time > 1000 ? time / 50 : time);
  globalThis.setInterval = shortened as typeof begin;
  return () => {
    globalThis.setInterval = begin;
  };
};

/** Watches for requests that change something. `stop` restores `Network`, and returns whether any was sent. */
const watchRequests = () => {
  const { post, patch } = Network;
  let isSent = false;
  const watched =
    (send: typeof post): typeof post =>
    (options) => {
      if (options.once) isSent = true;
      return send(options);
    };
  Network.post = watched(post);
  Network.patch = watched(patch);
  const stop = () => {
    Object.assign(Network, { post, patch });
    return isSent;
  };
  return { stop };
};

/**
 * Tests that users never trade at a price worse than the displayed one: while they read the confirmation, the price fails to load,
 * never arrives, or gets worse, and nothing may be sent. `move` multiplies the price by a factor in all its sources.
 */
export const testNothingSentAtWorsePrice = (
  trials: Record<string, PriceTrial>,
  move: (factor: number) => Promise<unknown>,
) =>
  test.each(Object.entries(trials))(
    '%s: sends nothing without a price, or at a worse one, except for the events in `despite`',
    async (_, { act, worse, despite = [] }) => {
      const showToast = vi.spyOn(toasts, 'showToast');
      /**
       * Runs the trial once, with an event while the user reads the confirmation. Returns whether a request was sent afterwards.
       */
      const isSentDespite = async (event: () => Promise<unknown>) => {
        showToast.mockClear();
        let requests: ReturnType<typeof watchRequests> | undefined;
        await act(async () => {
          await event();
          requests = watchRequests();
        });
        // Undefined if the user never got to read the confirmation.
        return requests?.stop() ?? false;
      };
      const isSentWithoutPrices = async ({ isHanging }: { isHanging: boolean }) => {
        const silence = new Subject<never>();
        let restore: (() => void) | undefined;
        const isSent = await isSentDespite(async () => {
          const [restorePrices, restoreTimeouts] = [
            interceptPrices(() => (isHanging ? silence : throwError(() => failure))),
            shortenTimeouts(),
          ];
          restore = () => {
            restorePrices();
            restoreTimeouts();
            // Ends the requests that are still waiting.
            silence.error(failure);
          };
        }).finally(() => restore?.());
        if (!isSent)
          await vi.waitFor(() => {
            const isReported = showToast.mock.calls.some(([text]) =>
              text.startsWith(new PricesUnavailableError().message),
            );
            if (!isReported) throw new Error('Nobody is told that prices have stopped');
          });
        return isSent;
      };
      const outcomes = {
        gone: await isSentWithoutPrices({ isHanging: false }),
        hanging: await isSentWithoutPrices({ isHanging: true }),
        // Restores the original price afterwards.
        worse: await isSentDespite(() => move(worse)).finally(() => move(1 / worse)),
        // A change that was sent at the worse price can't be repeated, so it isn't tried at a better one.
        better: despite.includes('worse') || (await isSentDespite(() => move(worse > 1 ? 0.998 : 1.002))),
      };
      expect(outcomes).toEqual({
        gone: despite.includes('gone'),
        hanging: despite.includes('hanging'),
        worse: despite.includes('worse'),
        better: true,
      });
    },
  );
