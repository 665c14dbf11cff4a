import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentType } from 'react';
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import type { BotFormProps } from '@/bot/create/BotKind';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { toBonus } from '@/rewards/bonuses/bonuses';
import { findBotKind } from './botKinds';
import FuturesGridForm from './futuresGrid/FuturesGridForm';
import GridForm from './grid/GridForm';
import LoanGridForm from './grid/LoanGridForm';
import MartingaleForm from './martingale/MartingaleForm';
import BonusGridForm from './readyMade/BonusGridForm';
import { presetGrids } from './readyMade/kind';

exchangeForTests();
beforeEach(() => {
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
});

/**
 * Fingerprint of the intent if the user invests 500 with a suggestion. After a lost response, a request with the same fingerprint
 * is a retry. `taps`: the name of a tab to tap, true for the preselected one, false for none.
 */
const fingerprintOfSuggested = async (
  key: string,
  pair: string,
  Form: ComponentType<BotFormProps>,
  taps: boolean | string,
  params: BotFormProps['params'] = {},
) => {
  const kind = findBotKind(key);
  if (!kind) throw new Error(`There is no kind ${key}`);
  let fingerprint: string | undefined;
  const start: BotFormProps['start'] = async ({ dedupeKey, typed }) => {
    fingerprint = fingerprintOf(dedupeKey ?? typed);
    // `done` is the number of requests that were accepted.
    return { status: 'stopped', done: 0 };
  };
  // Decimals of amounts and costs.
  const symbol = pairForTests(pair, { amount: 6, precisionCost: 2 });
  const { unmount } = render(
    <PhoneForTests>
      <Form {...{ kind, symbol, start, params }} seed={undefined} funds={{ base: '0', quote: '5000' }} />
    </PhoneForTests>,
  );
  const button = await screen.findByRole('button', { name: 'Create the bot' });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  // Suggestions have a selected tab even without a tap.
  const selectedTab = screen.queryAllByRole('tab', { selected: true }).at(-1);
  const tabToTap = typeof taps === 'string' ? screen.getByRole('tab', { name: taps }) : selectedTab;
  if (taps && tabToTap) await userEvent.click(tabToTap);
  const [investmentField] = screen.queryAllByRole('textbox', { name: 'Investment' });
  if (investmentField) await userEvent.type(investmentField, '500');
  // The button does nothing until the form's data is loaded, so it is pressed until the form calls `start`.
  await waitFor(async () => {
    await userEvent.click(screen.getByRole('button', { name: 'Create the bot' }));
    expect(fingerprint).toBeTruthy();
  });
  unmount();
  return fingerprint;
};

test.each<[string, string, ComponentType<BotFormProps>]>([
  ['grid_v5', 'BTC/USDT', GridForm],
  ['martingale_single', 'BTC/USDT', MartingaleForm],
  ['future_grid_v4', 'BTC.PERP/USDT', FuturesGridForm],
])('%s: tapping the preselected suggestion does not change the intent', async (...form) => {
  expect(await fingerprintOfSuggested(...form, true)).toBe(await fingerprintOfSuggested(...form, false));
});

test('a short leverage grid is started with its own server type', async () => {
  const kind = findBotKind('gridLeverage')!;
  let started: string | undefined;
  const start: BotFormProps['start'] = async ({ type }) => {
    started = type;
    return { status: 'stopped', done: 0 };
  };
  // Decimals of amounts and costs.
  const symbol = pairForTests('BTC/USDT', { amount: 6, precisionCost: 2 });
  render(
    <PhoneForTests>
      <LoanGridForm {...{ kind, symbol, start }} seed={undefined} params={{}} funds={undefined} />
    </PhoneForTests>,
  );
  const [, shortTab] = await screen.findAllByRole('tab');
  await userEvent.click(shortTab!);
  await userEvent.click(screen.getByRole('button', { name: 'Create the bot' }));
  expect(started).toBe('gridLeverageShort');
});

const bonusInfo = toBonus({
  bonus_id: '1',
  bonus_amount: '50',
  bonus_coin: 'USDT',
  // Far in the future.
  expire_time: Date.now() * 2,
});
test.each<[string, string, ComponentType<BotFormProps>, BotFormProps['params']?]>([
  ['the user', 'future_grid_v4', FuturesGridForm],
  ['a bonus', presetGrids.bonus, BonusGridForm, { botParams: { bonusInfo } }],
])(
  'identifies a suggested futures grid paid by %s by its risk type, or by its settings if that is missing',
  async (...testCase) => {
    const [, key, Form, params] = testCase;
    const { get } = Network;
    const fingerprintWithSuggestions = (
      tabToTap: string,
      suggestions: readonly { leverage: number; risk_type?: string }[],
    ) => {
      const options = suggestions.map((suggestion) => ({
        ...suggestion,
        // A different range for each leverage.
        low: 40_000 + suggestion.leverage,
        high: 90_000,
        grid_count: 20,
      }));
      vi.spyOn(Network, 'get').mockImplementation((request) =>
        request.url.endsWith('/future_grid_v4/ai_strategy/')
          ? of([{ strategy_id: 'ai', options }])
          : get(request),
      );
      void queries.drop(['futuresGridAI']);
      return fingerprintOfSuggested(key, 'BTC.PERP/USDT', Form, tabToTap, params);
    };
    const withoutRisk = [{ leverage: 2 }, { leverage: 10 }];
    const lowLeverage = await fingerprintWithSuggestions('2x', withoutRisk);
    expect(await fingerprintWithSuggestions('10x', withoutRisk)).not.toBe(lowLeverage);
    // The suggested leverage and range change over time, so only the risk type identifies a retry.
    const aggressive = { leverage: 10, risk_type: 'aggressive' };
    const balanced = await fingerprintWithSuggestions('Balanced', [
      { leverage: 4, risk_type: 'balanced' },
      aggressive,
    ]);
    expect(
      await fingerprintWithSuggestions('Balanced', [{ leverage: 3, risk_type: 'balanced' }, aggressive]),
    ).toBe(balanced);
  },
);
