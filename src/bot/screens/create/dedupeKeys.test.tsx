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
import MartingaleForm from './martingale/MartingaleForm';
import BonusGridForm from './readyMade/BonusGridForm';
import { presetGrids } from './readyMade/kind';

// If the response to a request is lost, the user taps the button again. The bot must not be created twice, so the app compares the
// fingerprints of both requests: the same one identifies a retry.

exchangeForTests();
beforeEach(() => {
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
});

interface TestedForm {
  /** Key of the bot kind. */
  key: string;
  pair: string;
  Form: ComponentType<BotFormProps>;
  params?: BotFormProps['params'];
}

/** Each suggestion has a tab. One is selected from the start. */
const selectedTab = () => screen.getAllByRole('tab', { selected: true }).at(-1)!;

/** Invests 500 with the selected suggestion, or with that of `tabToTap`, and returns the fingerprint of the request. */
const createWithSuggestion = async (
  { key, pair, Form, params = {} }: TestedForm,
  { tabToTap }: { tabToTap?: () => HTMLElement } = {},
) => {
  const kind = findBotKind(key);
  if (!kind) throw new Error(`There is no kind ${key}`);
  let fingerprint: string | undefined;
  // Called by the form instead of creating the bot. Without a key of its own, all values of the form identify the request.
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
  if (tabToTap) await userEvent.click(tabToTap());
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

test.each<TestedForm>([
  { key: 'grid_v5', pair: 'BTC/USDT', Form: GridForm },
  { key: 'martingale_single', pair: 'BTC/USDT', Form: MartingaleForm },
  { key: 'future_grid_v4', pair: 'BTC.PERP/USDT', Form: FuturesGridForm },
])('$key: recognizes a retry after a tap on the suggestion that is selected already', async (form) => {
  const fingerprint = await createWithSuggestion(form);
  expect(await createWithSuggestion(form, { tabToTap: selectedTab })).toBe(fingerprint);
});

const { get: sendGet } = Network;
/** Sets the server's suggestions for futures grids. Each leverage has another range. */
const mockSuggestions = (suggestions: readonly { leverage: number; risk_type?: string }[]) => {
  const options = suggestions.map((suggestion) => ({
    ...suggestion,
    low: 40_000 + suggestion.leverage,
    high: 90_000,
    grid_count: 20,
  }));
  vi.spyOn(Network, 'get').mockImplementation((request) =>
    request.url.endsWith('/future_grid_v4/ai_strategy/')
      ? of([{ strategy_id: 'ai', options }])
      : sendGet(request),
  );
  void queries.drop(['futuresGridAI']);
};

const bonusInfo = toBonus({
  bonus_id: '1',
  bonus_amount: '50',
  bonus_coin: 'USDT',
  // Far in the future.
  expire_time: Date.now() * 2,
});
const futuresGridForms: (TestedForm & { payer: string })[] = [
  { payer: 'the user', key: 'future_grid_v4', pair: 'BTC.PERP/USDT', Form: FuturesGridForm },
  {
    payer: 'a bonus',
    key: presetGrids.bonus,
    pair: 'BTC.PERP/USDT',
    Form: BonusGridForm,
    params: { botParams: { bonusInfo } },
  },
];

test.each(futuresGridForms)(
  'futures grid paid by $payer: recognizes a retry by the risk of the suggestion, as its leverage and range change over time',
  async (form) => {
    const tabToTap = () => screen.getByRole('tab', { name: 'Balanced' });
    const aggressive = { leverage: 10, risk_type: 'aggressive' };
    mockSuggestions([{ leverage: 4, risk_type: 'balanced' }, aggressive]);
    const fingerprint = await createWithSuggestion(form, { tabToTap });
    mockSuggestions([{ leverage: 3, risk_type: 'balanced' }, aggressive]);
    expect(await createWithSuggestion(form, { tabToTap })).toBe(fingerprint);
  },
);

test.each(futuresGridForms)(
  'futures grid paid by $payer: distinguishes suggestions without a risk by their leverage',
  async (form) => {
    mockSuggestions([{ leverage: 2 }, { leverage: 10 }]);
    const fingerprint = await createWithSuggestion(form, {
      tabToTap: () => screen.getByRole('tab', { name: '2x' }),
    });
    expect(
      await createWithSuggestion(form, { tabToTap: () => screen.getByRole('tab', { name: '10x' }) }),
    ).not.toBe(fingerprint);
  },
);
