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

// While a form is open, another device changes a value of the same record, and then the user confirms the form. In the end, the
// server must have what the user chose, and what the other device changed. For example, the user edits the price of an order:
//
// - `outdatedBy: { 'the amount': … }`: the user relied on the displayed amount, so the form must send nothing. The user opens it
//   again, sees the new amount, and confirms the new price.
// - `keeps: { 'the stop-loss': … }`: the form is sent at once, and the new stop-loss stays.
//
// Each trial consists of such a form and these changes. `Trial` describes its parts.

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

/** Opens a form, changes a value on another device, and confirms the form. If it was outdated, opens and confirms it again. */
const confirmAfter = async (trial: Trial, changeElsewhere?: () => Promise<unknown>) => {
  const whenOpened = fingerprintOf(await trial.read());
  const confirm = await trial.open();
  await changeElsewhere?.();
  const before = await trial.read();
  const first = await confirm();
  const isOutdated = first.status === 'rejected' && first.error instanceof OutdatedError;
  const isUntouched = fingerprintOf(await trial.read()) === fingerprintOf(before);
  const last = isOutdated ? await (await trial.open())() : first;
  return {
    isChangedElsewhere: fingerprintOf(before) !== whenOpened,
    nothingSentAtFirst: isOutdated && isUntouched,
    status: last.status,
    stored: await trial.read(),
    expected: trial.expected(before),
  };
};

test.each(started)(
  '%s sends what the user chose, and keeps what another device changed',
  async (_, startTrial) => {
    const unchanged = await startTrial(sandbox);
    const changedValues = Object.keys({ ...unchanged.outdatedBy, ...unchanged.keeps });
    expect(changedValues).not.toEqual([]);

    const { expected: chosen, ...direct } = await confirmAfter(unchanged);
    expect(direct).toEqual({
      isChangedElsewhere: false,
      nothingSentAtFirst: false,
      status: 'accepted',
      stored: chosen,
    });

    for (const name of changedValues) {
      const trial = await startTrial(sandbox);
      const outdatingChange = trial.outdatedBy?.[name];
      const { expected, ...result } = await confirmAfter(trial, outdatingChange ?? trial.keeps?.[name]);
      expect({ name, ...result }).toEqual({
        name,
        isChangedElsewhere: true,
        nothingSentAtFirst: outdatingChange !== undefined,
        status: 'accepted',
        stored: expected,
      });
    }
  },
);
