/*
 * Tests how the form for a new bot works with the page that picks its pair. The tests open the
 * form with replaced picker pages, tap the button that shows the pair, and then check either which
 * picker opened and with what parameters, or what the form kept after another pair came back
 * through the picker's callback.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { catalogueForTests } from './catalogueForTests';
import CreateBotDetails from './CreateBotDetails';

exchangeForTests();
catalogueForTests();

test.each([
  ['future_grid_v4', true],
  ['future_hedge_grid', false],
])('the form for %s offers coin-margined pairs: %s', async (botType, isOffered) => {
  // Shows the parameters of its route as text, so that the test can read them from the page.
  // `JSON.stringify` leaves out functions, such as callbacks.
  const Picker = () => JSON.stringify(useParams('symbolPicker'));
  // The page below the form.
  const Start = () => null;
  const user = await openPageForTests({ Start, CreateBotDetails, symbolPicker: Picker }, 'CreateBotDetails', {
    botType,
  });
  // Swiping back would discard the form.
  expect(navigationContainerRef.getCurrentOptions()).toMatchObject({ gestureEnabled: false });
  await user.click(await screen.findByRole('button', { name: /BTC/ }));
  const picker = await screen.findByText(/"pickFutures":true/);
  // The parameter is the opposite of the table's value: `future_grid_v4` offers these pairs
  // (`true`), so the text must contain `"ignoreCoinMargin":false`.
  expect(picker.textContent).toContain(`"ignoreCoinMargin":${String(!isOffered)}`);
});

test.each([
  // The picker depends on `isSnarlow`, set by links to on-chain grids, not on the pair or the bot type (here an arbitrage).
  ['for an on-chain grid', { isSnarlow: true }, 'coins on the chain'],
  ['with an on-chain pair', {}, 'all pairs'],
])('a form opened %s (%o) offers %s', async (_, botParams, expectedPage) => {
  const pages = {
    CreateBotDetails,
    symbolPicker: () => 'all pairs',
    OnChainSymbolPicker: () => 'coins on the chain',
  };
  // Pair and bot type are the same in both cases, so only `botParams` can make the difference.
  const user = await openPageForTests(pages, 'CreateBotDetails', {
    botType: 'fsa',
    botParams,
    initSymbol: { base: 'FUN', quote: 'USDT' },
  });
  await user.click(await screen.findByRole('button', { name: /^FUN/ }));
  expect(await screen.findByText(expectedPage)).toBeTruthy();
});

/** Replaces the list of pairs by a button that selects ETH. */
const PairPicker = () => {
  const { onSymbolPickResult } = useParams('symbolPicker') ?? {};
  // Hands the pair to the form through the callback in the route's parameters, then closes the
  // picker to show the form again.
  const selectPair = () => {
    onSymbolPickResult?.(pairForTests('ETH.PERP/USDT', { symbolType: ExchangeSymbolType.future_perpetual }));
    navigationContainerRef.goBack();
  };
  return <button onClick={selectPair}>ETH</button>;
};

// Without a `trend`, no order is passed and the form starts with "Rising". With `short`, the
// copied order makes it start with "Falling".
test.each([
  ['selected', undefined, 'Rising'],
  ['copied', 'short', 'Falling'],
])('keeps a %s direction for another pair, but not the investment', async (_, trend, initialTab) => {
  const order = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_grid_v4',
    base: 'BTC.PERP',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { trend, top: '90000', bottom: '50000', row: '10', leverage: '3' },
  });
  const user = await openPageForTests({ CreateBotDetails, symbolPicker: PairPicker }, 'CreateBotDetails', {
    botType: 'future_grid_v4',
    initSymbol: { base: 'BTC.PERP', quote: 'USDT' },
    ...(trend && { params: { type: 'createOrder', value: { order } } }),
  });
  // These are functions because the elements have to be looked up again after the pair has
  // changed: those found before may have been replaced.
  const investment = () => screen.findByRole<HTMLInputElement>('textbox', { name: /^Invest/ });
  const tab = (name: string) => screen.findByRole('tab', { name, selected: true });
  await user.type(await investment(), '500');
  await tab(initialTab);
  // Both cases have "Falling" selected before the pair changes. In the first one this differs from
  // the initial tab, so a form that fell back to its default would fail the test.
  await user.click(screen.getByRole('tab', { name: 'Falling' }));
  await user.click(screen.getByRole('button', { name: /^BTC/ }));
  await user.click(await screen.findByText('ETH'));
  // Waits until the form shows the new pair. Otherwise the checks below could still read the
  // values for BTC.
  await screen.findByRole('button', { name: /^ETH/ });
  expect((await investment()).value).toBe('');
  expect(await tab('Falling')).toBeTruthy();
});

test('keeps the settings of a martingale for another pair, but not a step between prices in dollars', async () => {
  const user = await openPageForTests({ CreateBotDetails, symbolPicker: PairPicker }, 'CreateBotDetails', {
    botType: 'futures_martingale',
    initSymbol: { base: 'BTC.PERP', quote: 'USDT' },
  });
  const step = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Price step' });
  const profit = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Take-profit per round' });
  await user.click(await screen.findByRole('tab', { name: 'By a rule' }));
  // `type` adds to the text that is already in a field, so a proposed value has to be removed
  // first.
  await user.clear(await profit());
  await user.type(await profit(), '4');
  // The unit is changed before the step is typed, so 500 is a distance in USDT, which suits the
  // price of BTC but not that of ETH.
  await user.click(screen.getByRole('button', { name: /^Unit/ }));
  await user.click(await screen.findByRole('radio', { name: 'USDT' }));
  await user.type(await step(), '500');
  await user.click(screen.getByRole('button', { name: /^BTC/ }));
  await user.click(await screen.findByText('ETH'));
  await screen.findByRole('button', { name: /^ETH/ });
  // The step is emptied, while the take-profit of 4, which isn't tied to a coin's price, stays.
  expect([(await step()).value, (await profit()).value]).toEqual(['', '4']);
  // Only the number of the step is dropped: its unit is still USDT.
  expect(screen.getByRole('button', { name: /^Unit.*USDT/ })).toBeTruthy();
});
