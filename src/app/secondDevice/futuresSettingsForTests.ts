import { firstValueFrom, ReplaySubject } from 'rxjs';
import { onTestFinished } from 'vitest';
import { setSymbolMarginType, updateFutureLeverageV2 } from '@/futures/account/symbolSettings';
import { changeFutures } from '@/futures/requests';
import {
  changeLeverage,
  openQuantity,
  place,
  readSettings,
  resetMarginMode,
  setMarginMode,
  silently,
  symbol,
  watchAccount,
} from './futuresManualForTests';
import type { AreaTrials, StartTrial } from './trialsForTests';

// Trials for the settings of a futures pair.
//
// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form. A
// `StartTrial` function returns the parts of the trial:
// - `open` opens the form with the stored values, and fills it in. It returns the function of its button.
// - `outdatedBy`: changes by the other device of values that the user relies on. Nothing may be sent, so the user opens the form
//   again, and confirms the same choice.
// - `read` returns the stored values. In the end, they must be as `expected`, which receives those from right `before` the user's
//   confirmation.

const setLeverageElsewhere = (leverage: number) =>
  firstValueFrom(changeFutures('/symbol_config/leverage', { symbol, leverage: String(leverage) }));

/** Chooses a lower leverage while there is no position, so that it takes no margin. */
const loweringLeverage: StartTrial = async () => {
  watchAccount();
  await resetMarginMode();
  onTestFinished(resetMarginMode);
  await setMarginMode('ISOLATED');
  await changeLeverage(50);
  return {
    open: async () => {
      const answer = new ReplaySubject<boolean>();
      // Starts the change, which waits for the user's confirmation.
      const displayed = await readSettings();
      const outcome = updateFutureLeverageV2({ symbol, leverage: 20 }, silently, () => answer, displayed);
      return () => {
        answer.next(true);
        return outcome;
      };
    },
    read: async () => ({ ...(await readSettings()), size: (await openQuantity()).toFixed() }),
    expected: (before) => ({ ...before, leverage: 20 }),
    outdatedBy: {
      'the missing position': () => place({ amount: '0.01' }),
      'the leverage': () => setLeverageElsewhere(40),
    },
  };
};

const changingMarginMode: StartTrial = async () => {
  watchAccount();
  await resetMarginMode();
  onTestFinished(resetMarginMode);
  return {
    open: async () => {
      const displayed = await readSettings();
      return () => setSymbolMarginType({ symbol, mode: 'ISOLATED' }, silently, displayed);
    },
    read: readSettings,
    expected: (before) => ({ ...before, marginType: 'ISOLATED' }),
    outdatedBy: {
      'the leverage': async () => setLeverageElsewhere((await readSettings()).leverage + 1),
    },
  };
};

export const settingTrials = {
  'futures.leverage': loweringLeverage,
  'futures.marginMode': changingMarginMode,
} satisfies Partial<AreaTrials<'futures'>>;
