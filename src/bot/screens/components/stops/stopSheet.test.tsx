/*
 * Mounts the sheet for a take-profit or stop-loss with a stored stop as its initial draft,
 * operates it like a user, and checks what it passes to `onEnterBack` and what it displays. In
 * most tests `renderSheet` builds the grid, the draft and the bot from the same data, so the stop
 * and the predicted result belong together. Two tests mount a sheet of their own, because they
 * need a price that changes or the option to confirm an immediate end. `subject` is a function, so
 * the sheet can ask for the latest state of the bot.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { botOf, gridOf } from '@/bot/futuresGrid/gridsForTests';
import type { NeutralGrid } from '@/bot/futuresGrid/neutralGridProfit';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { currentStopDraft } from './currentStopDraft';
import { GridFuturesTPSLSetContainer } from './GridFuturesTPSLSetContainer';
import type { StopSide } from './stopDraft';

// Zero fees keep the predicted results round, such as -150.00 USDT. The fee of the trade count
// test is separate: it comes from `neutral`.
vi.mock('@/bot/screens/components/useTradingFees', () => ({
  useTradingFees: () => ({ spotFee: 0, futuresFee: 0, futuresMakerFee: 0 }),
}));
// No server listens at this address: the sheet needs only default data of the pair.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

const perpetual = { base: 'BTC.PERP', quote: 'USDT' };

/**
 * Returns the mock that receives the result of the sheet. `data` overrides the defaults of both
 * the grid and the bot, so a trend given there applies to the validation and to the predicted
 * profit.
 */
const renderSheet = (side: StopSide, data: Data, neutralGrid?: NeutralGrid) => {
  const grid = gridOf(data);
  const onEnterBack = vi.fn();
  // A component rather than a plain element, because the hook `useSymbolWithDefault` may only be
  // called while rendering.
  const Sheet = () => (
    <GridFuturesTPSLSetContainer
      subject={() => ({
        side,
        trend: grid.trend,
        top: '200',
        bottom: '100',
        currentPrice: '150',
        trades: 3,
        neutral: neutralGrid,
        // Starts at 150, with an order of one coin at each other level.
        bot: botOf({
          ...data,
          grid_type: 'arithmetic',
          leverage: '1',
          quote_investment: '1350',
          extra_margin: '0',
          condition: '150',
          condition_triggered: false,
        }),
      })}
      initial={currentStopDraft(grid, side)}
      pair={perpetual}
      displayedPair={useSymbolWithDefault('BTC.PERP/USDT')}
      // The bot pays out BTC, or dollars if the user chooses them.
      coin="BTC"
      offersDollars
      onEnterBack={onEnterBack}
      onCancel={() => {}}
    />
  );
  render(<Sheet />);
  return onEnterBack;
};

test.each([
  ['TO_USDT', 'TO_USDT'],
  // An unknown setting stays unchanged.
  [undefined, undefined],
])('keeps the payout in %s when the stop price changes', async (loss_stop_sell_model, expectedModel) => {
  const onSet = renderSheet('sl', { loss_stop: '90', loss_stop_sell_model });
  // Changes "90" to "95". The field has the focus from the start.
  await userEvent.keyboard('{Backspace}5');
  await userEvent.click(screen.getByText('Set stop-loss'));
  // `stopResult` names the payout field after the side, so a stop-loss has `lossStopSellModel`. If
  // the sheet was never confirmed, `lastCall` is undefined and the assertion fails.
  expect(onSet.mock.lastCall?.[0]).toMatchObject({ price: '95', lossStopSellModel: expectedModel });
});

// The user types no sign. The draft of a stop-loss counts as a loss, so 10 becomes -10 and,
// divided by 100, -0.1. Typing appends to the field, so this also shows that the price of 90 is
// not carried over to the percentage.
test('saves a percentage typed for a stop-loss as a negative fraction', async () => {
  const onSet = renderSheet('sl', { loss_stop: '90' });
  await userEvent.click(screen.getByRole('tab', { name: 'Profit in %' }));
  await userEvent.type(screen.getByLabelText('Profit in %'), '10');
  await userEvent.click(screen.getByText('Set stop-loss'));
  expect(onSet.mock.lastCall?.[0]).toMatchObject({ price: '-0.1' });
});

test.each([
  ['price', 'market', ''],
  ['price_limit', 'limit', '89'],
])('stop type %s decides whether a stored limit price applies', (loss_stop_type, closesAt, limit) => {
  const grid = gridOf({ loss_stop: '90', loss_stop_type, loss_stop_limit_price: '89' });
  // A stored limit price of 89 is dropped unless the type is `price_limit`. `toEqual` ignores
  // undefined properties, so `isLimitEntered` may be absent or undefined here, but not true.
  expect(currentStopDraft(grid, 'sl').level).toEqual({ value: '90', closesAt, limit });
});

test('the limit price follows its trigger until the user enters one', async () => {
  renderSheet('sl', { loss_stop: '90', loss_stop_type: 'price_limit', loss_stop_limit_price: '89' });
  const trigger = screen.getByLabelText(/^Price/);
  const limit = screen.getByLabelText<HTMLInputElement>(/^Limit/);
  fireEvent.change(trigger, { target: { value: '80' } });
  // The stored limit of 89 does not count as entered by the user, so it is replaced by the new
  // trigger price.
  expect(limit.value).toBe('80');
  fireEvent.change(limit, { target: { value: '79' } });
  fireEvent.change(trigger, { target: { value: '85' } });
  expect(limit.value).toBe('79');
});

/** The levels are 10 dollars apart, and there were 3 trades so far. */
const neutral: NeutralGrid = {
  top: 200,
  bottom: 100,
  count: 11,
  gridType: 'arithmetic',
  price: 150,
  perGridVol: 2,
  invest: 1000,
  fee: 0.001,
  profit: 5,
  trx: 3,
};
test("shows the profit for the number of trades of a neutral grid's take-profit", async () => {
  renderSheet('tp', { trend: 'no_trend' }, neutral);
  await userEvent.type(screen.getByLabelText('Trades'), '13');
  // 10 more trades of 2 coins with a profit of 10 dollars per coin, minus two fees each, and the profit of 5 so far.
  expect(await screen.findByText(/199.*19.9\d?0?%/)).toBeTruthy();
  // The levels next to the price of 150.
  expect(screen.getByText('140.00 / 160.00')).toBeTruthy();
});

// The stop-loss of 140 is valid for a long grid while the price is 150, but not at 139. The sheet
// must therefore validate again when the button is clicked, not rely on its last rendering.
test('rejects a stop price that the market has passed since it was typed', async () => {
  const onEnterBack = vi.fn();
  let currentPrice = '150';
  const Sheet = () => (
    <GridFuturesTPSLSetContainer
      subject={() => ({ side: 'sl', trend: 'long', top: '200', bottom: '100', currentPrice, trades: 0 })}
      initial={currentStopDraft(gridOf({ loss_stop: '140' }), 'sl')}
      pair={perpetual}
      displayedPair={useSymbolWithDefault('BTC.PERP/USDT')}
      coin="USDT"
      onEnterBack={onEnterBack}
      onCancel={() => {}}
    />
  );
  render(<Sheet />);
  // Assigning the variable doesn't render anything. The sheet can only notice the new price by
  // calling `subject` again.
  currentPrice = '139';
  await userEvent.click(screen.getByText('Set stop-loss'));
  expect(onEnterBack).not.toHaveBeenCalled();
  expect(screen.getByRole('button', { name: 'Set stop-loss' }).getAttribute('aria-disabled')).toBe('true');
});

// Only new bots reject such a stop: a running one can be ended with it.
test.each([
  [false, 'The stop-loss price must be below the current price'],
  [true, 'This level is reached already'],
])('describes a stop beyond the current price (canConfirmEnd: %s)', (canConfirmEnd, text) => {
  const Sheet = () => (
    <GridFuturesTPSLSetContainer
      subject={() => ({
        side: 'sl',
        trend: 'long',
        top: '200',
        bottom: '100',
        currentPrice: '150',
        trades: 0,
      })}
      initial={currentStopDraft(gridOf({ loss_stop: '160' }), 'sl')}
      pair={perpetual}
      displayedPair={useSymbolWithDefault('BTC.PERP/USDT')}
      coin="USDT"
      canConfirmEnd={canConfirmEnd}
      onEnterBack={() => {}}
      onCancel={() => {}}
    />
  );
  render(<Sheet />);
  // The message is there without any input, as the initial draft is validated, too.
  expect(screen.getByText(text)).toBeTruthy();
  const button = screen.getByRole('button', { name: 'Set stop-loss' });
  // An enabled button may have the attribute with another value or not at all, so only "true"
  // counts as disabled.
  expect(button.getAttribute('aria-disabled') === 'true').toBe(!canConfirmEnd);
});

test('shows the result at each stop price of a neutral grid', async () => {
  renderSheet('sl', { trend: 'no_trend' });
  // An empty price is converted to `NaN`, for which `resultRows` returns no row. The two prices
  // are independent: each gets its row once it is entered.
  expect(screen.queryByText(/^Result at/)).toBeNull();
  // Five coins were bought for 600.
  await userEvent.type(screen.getByLabelText(/^Lower price/), '90');
  // `getByText` throws if the text is missing, so it needs no `expect`. At 90 the five coins are
  // worth 450, which is 150 less than they cost.
  screen.getByText('Result at the lower price');
  screen.getByText('-150.00 USDT');
  // Five coins were sold for 900.
  await userEvent.type(screen.getByLabelText(/^Upper price/), '220');
  screen.getByText('Result at the upper price');
  // Buying back five coins at 220 costs 1100, which is 200 more than the 900 received.
  expect(screen.getByText('-200.00 USDT')).toBeTruthy();
});
