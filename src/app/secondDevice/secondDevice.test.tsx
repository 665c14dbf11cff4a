import { firstValueFrom } from 'rxjs';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { OutdatedError } from '@/change/checks';
import type { ChangeKind } from '@/change/recovery/changeKinds';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { hour } from '@/network/clock/spans';
import { accountTrials } from './accountForTests';
import { botTrials } from './botForTests';
import { cardTrials } from './cardForTests';
import { communityTrials } from './communityForTests';
import { earnTrials } from './earnForTests';
import { futuresTrials } from './futuresForTests';
import { homeTrials } from './homeForTests';
import { marketTrials } from './marketForTests';
import { onchainTrials } from './onchainForTests';
import { rewardsTrials } from './rewardsForTests';
import { spotTrials } from './spotForTests';
import type { AreaTrials, StartTrial, Trial } from './trialsForTests';
import { walletTrials } from './walletForTests';

// Another device changes each value that a form displays, and then the user confirms. The server has to end up with what the user
// saw and chose.

// Typed so that a change without a trial doesn't compile: list it in the file of its area.
const areas: { [Area in ChangeKind extends `${infer Name}.${string}` ? Name : never]: AreaTrials<Area> } = {
  account: accountTrials,
  bot: botTrials,
  card: cardTrials,
  community: communityTrials,
  earn: earnTrials,
  futures: futuresTrials,
  home: homeTrials,
  market: marketTrials,
  onchain: onchainTrials,
  rewards: rewardsTrials,
  spot: spotTrials,
  wallet: walletTrials,
};

const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
/** Tests have no live prices, so each price is requested and passed on like a message of the price stream. */
const readPrices = async () => {
  for (const base of ['BTC', 'BTC.PERP']) {
    const price = await firstValueFrom(querySymbolTicker(base, 'USDT'));
    // Exchange, base and quote coin, price, price in dollars, and change.
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: base, q: 'USDT', p: price, u: price, c: 0 }]);
  }
};
beforeAll(async () => {
  // The trials create many bots.
  await simulate('wallet/deposit', { code: 'USDT_TRC20', amount: '50000' });
  await simulate('clock', { shift: hour });
});
beforeEach(readPrices);
const sandbox = {
  simulate,
  movePrice: async (coin: string, factor: number) => {
    await simulate('price', { coin, factor });
    // The new price applies from the next second on.
    await simulate('clock', { shift: 2000 });
    await readPrices();
  },
};

/** Whether a kind of change has a single trial, or none (undefined), instead of several variants. */
const isStart = (trials: StartTrial | Record<string, StartTrial>): trials is StartTrial =>
  trials === undefined || typeof trials === 'function';

const trials = Object.values(areas).flatMap((area) =>
  Object.entries(area).flatMap(([kind, own]) =>
    isStart(own)
      ? [{ kind, start: own }]
      : Object.entries(own).map(([variant, start]) => ({ kind: `${kind}/${variant}`, start })),
  ),
);
const started = trials.flatMap(({ kind, start }) => (start ? [[kind, start] as const] : []));

/** Opens a form, changes a value on another device, and confirms; once more if the form has to show the new value first. */
const confirmAfter = async (trial: Trial, changeElsewhere?: () => Promise<unknown>) => {
  const displayedState = fingerprintOf(await trial.read());
  const confirm = await trial.open();
  await changeElsewhere?.();
  const before = await trial.read();
  const first = await confirm();
  const isOutdated = first.status === 'rejected' && first.error instanceof OutdatedError;
  const isUntouched = fingerprintOf(await trial.read()) === fingerprintOf(before);
  const last = isOutdated ? await (await trial.open())() : first;
  return {
    isChangedElsewhere: fingerprintOf(before) !== displayedState,
    nothingSentAtFirst: isOutdated && isUntouched,
    status: last.status,
    stored: await trial.read(),
    expected: trial.expected(before),
  };
};

test.each(started)(
  '%s sends what the user chose, and keeps what another device changed',
  async (_, start) => {
    const first = await start(sandbox);
    const names = Object.keys({ ...first.stoppedBy, ...first.keeps });
    expect(names).not.toEqual([]);
    // The first form is confirmed without a change elsewhere.
    for (const name of ['', ...names]) {
      const trial = name ? await start(sandbox) : first;
      // If the user relied on the changed value, nothing may be sent at first. Otherwise, the value stays as it was changed.
      const stoppedBy = trial.stoppedBy?.[name];
      const { expected, ...result } = await confirmAfter(trial, stoppedBy ?? trial.keeps?.[name]);
      expect({ name, ...result }).toEqual({
        name,
        isChangedElsewhere: name !== '',
        nothingSentAtFirst: stoppedBy !== undefined,
        status: 'accepted',
        stored: expected,
      });
    }
  },
);
