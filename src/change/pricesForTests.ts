import { type Observable, Subject, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as toasts from '@/component/toast/toasts';
import { Network } from '@/network/request/Network';
import type { RequestOptions } from '@/network/request/RequestOptions';
import { PricesUnavailableError } from './requireLivePrice';

/** Whatever tells what something costs just now, or is worth. */
const priceServices =
  /\/(get_tickers_index|indexes|small_balances|balances_full|structured_lend\/products|price)\b/;

type Turn = 'gone' | 'hanging' | 'worse';

export interface PriceTrial {
  /** Chooses, has what is to happen to the price happen while that is read, and says yes. */
  act: (whileReading: () => Promise<unknown>) => Promise<unknown>;
  /** The price that is worse for the user by 5 %, as a part of the one that was seen. */
  worse: 1.05 | 0.95;
  /** What its user has said yes to holds all the same. */
  despite?: readonly Turn[];
}

const failure = { code: -1, message: 'No price' };

/** Nobody tells a price any more: each question about one ends so, until the way back is taken. */
const silencePrices = (end: () => Observable<never>) => {
  const { get, post } = Network;
  const unless =
    (ask: typeof get): typeof get =>
    (options: RequestOptions) =>
      !options.once && priceServices.test(options.url) ? end() : ask(options);
  Network.get = unless(get);
  Network.post = unless(post);
  return () => Object.assign(Network, { get, post });
};

/** What is waited for in vain is given up at once. */
const hurry = () => {
  const { setInterval: begin } = globalThis;
  const hurried = (act: () => void, time = 0) => begin(act, time > 1000 ? time / 50 : time);
  globalThis.setInterval = hurried as typeof begin;
  return () => {
    globalThis.setInterval = begin;
  };
};

const nothingYet = () => false;

/** Everything that is sent once, whatever it changes. */
const countSent = () => {
  const { post, patch } = Network;
  let count = 0;
  const counted =
    (send: typeof post): typeof post =>
    (options) => {
      if (options.once) count += 1;
      return send(options);
    };
  Network.post = counted(post);
  Network.patch = counted(patch);
  return () => {
    Object.assign(Network, { post, patch });
    return count > 0;
  };
};

/**
 * Takes every change through all that can become of a price between its sheet and the yes. `move` has it jump by a factor, in all
 * that tells it.
 */
export const tryAllPrices = (
  trials: Record<string, PriceTrial>,
  move: (factor: number) => Promise<unknown>,
) =>
  test.each(Object.entries(trials))(
    '%s: nothing is sent without a price, nor at a worse one',
    async (_, { act, worse, despite = [] }) => {
      const showToast = vi.spyOn(toasts, 'showToast');
      const outcome = async (whileReading: () => Promise<unknown>) => {
        showToast.mockClear();
        let isSent = nothingYet;
        await act(async () => {
          await whileReading();
          isSent = countSent();
        });
        return isSent();
      };
      const withoutPrices = async (isHanging: boolean) => {
        const silence = new Subject<never>();
        let giveBack: () => unknown = nothingYet;
        const isSent = await outcome(async () => {
          const [speak, slowDown] = [
            silencePrices(() => (isHanging ? silence : throwError(() => failure))),
            hurry(),
          ];
          giveBack = () => {
            speak();
            slowDown();
            // Such a connection ends at last, and with it what others still wait for.
            silence.error(failure);
          };
        }).finally(() => giveBack());
        if (!isSent)
          await vi.waitFor(() => {
            const isTold = showToast.mock.calls.some(([text]) =>
              text.startsWith(new PricesUnavailableError().message),
            );
            if (!isTold) throw new Error('Nobody is told that prices have stopped');
          });
        return isSent;
      };
      const better = async () => {
        await move(1 / worse);
        return outcome(() => move(worse > 1 ? 0.998 : 1.002));
      };
      const outcomes = {
        gone: await withoutPrices(false),
        hanging: await withoutPrices(true),
        worse: await outcome(() => move(worse)),
        // What has been sent at the worse one is done.
        better: despite.includes('worse') || (await better()),
      };
      expect(outcomes).toEqual({
        gone: despite.includes('gone'),
        hanging: despite.includes('hanging'),
        worse: despite.includes('worse'),
        better: true,
      });
    },
  );
