/*
 * Runs the pages and sheets of dual investments against a simulated server and clock, from early
 * redemption to settlement, trial money and the choice for a post. Most tests take a running order
 * of the demo account and change the fields that matter. Texts on the screen are the evidence, and
 * an absence is checked only after something else has appeared.
 */
import { render, screen, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { loadTexts } from '@/base/texts/loadTexts';
import { discardSheets } from '@/component/sheet/appSheet';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { refreshDualStructureOrderOnList } from '@/earn/dual/dualQueries';
import { isOrderEarlyRedeemable } from '@/earn/dual/orders/earlyRedemption';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { noon, sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import DCFMTrialFundPage from '@/earn/screens/dual/trial/DCFMTrialFundPage';
import { syncServerTime } from '@/network/clock/now';
import { day, hour } from '@/network/clock/spans';
import ManualOrderRedeem from './actions/ManualOrderRedeem';
import { ChooseDual } from './ChooseDual';
import DCFMRefundDetail from './detail/DCFMRefundDetail';
import DualCoinFMDetails from './detail/DualCoinFMDetails';

const { simulate } = sandboxAtNoonForTests();
// The replaced `redemption` of the first test would otherwise keep answering in the later ones.
afterEach(() => {
  vi.restoreAllMocks();
  discardSheets();
});

/**
 * Route names with the real pages behind them. `Home` is only a stub.
 */
const pages = { Home: () => 'Home', DualCoinFMDetails, DCFMRefundDetail, DCFMTrialFundPage };

/** Finds an investment of the demo account that can be redeemed early. */
const runningOrder = async (): Promise<DualOrder> => {
  // Looks at up to 50 records and takes the first that fits. If there is none, it throws, so a
  // test stops here and not at a confusing later step.
  const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 50 }));
  const order = records.find(isOrderEarlyRedeemable);
  if (!order) throw new Error('Nothing runs');
  return order;
};

test('early redemption asks again if it pays less than shown', async () => {
  const order = await runningOrder();
  // The payout that the page shows. The server now pays less, so it rejects the first request.
  vi.spyOn(DCMV2, 'redemption').mockReturnValue(
    of({ dual_type: order.dual_type, redeem_base_amount: '999', redeem_currency_amount: '999' }),
  );
  // The page displays `order` until it has loaded the current record by the ids in the other parameters.
  const user = await openPageForTests(pages, 'DualCoinFMDetails', { order, ...order });
  await user.click(await screen.findByRole('button', { name: 'Leave early' }));
  await user.click(await screen.findByRole('button', { name: /^Leave with 999 / }));
  await screen.findByText('You would get less now');
  // The first redeemable order is still the same one, so the rejected request has redeemed
  // nothing.
  expect((await runningOrder()).client_dual_id).toBe(order.client_dual_id);
  await user.click(screen.getByRole('button', { name: 'Leave anyway' }));
  await screen.findByText('You left before the end.');
  // The text for leaving early has appeared by now, so the missing button means that the order is
  // over, not that the page is still loading.
  expect(screen.queryByRole('button', { name: 'Leave early' })).toBeNull();
});

test('an investment opened by a link has a title and can be shared', async () => {
  // Only the ids are passed on, without `order`. The title can then come only from the loaded
  // record.
  const { base, client_dual_id, strike } = await runningOrder();
  await openPageForTests(pages, 'DualCoinFMDetails', { base, client_dual_id });
  await screen.findByText(new RegExp(`^(Buy|Sell) ${base} at ${Number(strike).toLocaleString('en')}$`));
  expect(screen.getByRole('button', { name: 'Share' })).toBeTruthy();
});

test('early redemption isn’t offered in the last hour', async () => {
  const order = await runningOrder();
  // Ends in half an hour. Without ids in the parameters, the page doesn't replace this by the server's record.
  const soon = { ...order, expire_time: noon + day / 48 };
  // `order` is the only parameter, so both ids default to empty strings.
  await openPageForTests(pages, 'DualCoinFMDetails', { order: soon });
  await screen.findByText("In its last hour it can't be left any more.");
  // The note above is shown only for a running order, so the button is missing because of the time
  // and not the phase.
  expect(screen.queryByRole('button', { name: 'Leave early' })).toBeNull();
});

test.each([
  [2, true],
  // It would read "0 hours", and be negative after the end.
  [0.5, false],
])('%d hours before the end, an open sheet shows the remaining time: %s', async (hours, isShown) => {
  // Only the end is moved: 2 gives 14:00 and 0.5 gives 12:30, with the clock at noon.
  const order = { ...(await runningOrder()), expire_time: noon + hours * hour };
  render(<ManualOrderRedeem order={order} onDone={() => {}} />);
  // Waits for a row that is there in both cases. Otherwise, the missing row could just mean that
  // the sheet hasn't rendered yet.
  await screen.findByText('Invested');
  expect(screen.queryByText('Time left') !== null).toBe(isShown);
});

test('the payout is that of the settlement, not calculated from the price', async () => {
  const order = await runningOrder();
  // The figures contradict each other on purpose: 51 is above the strike price of 50, where a
  // calculation would pay USDT, but the settlement pays ETH. At the strike price, 100 USDT buy 2
  // ETH, and the other 0.04 is interest.
  const bought: DualOrder = {
    ...order,
    base: 'ETH',
    currency: 'USDT',
    dual_type: 'DUAL_CURRENCY',
    strike: '50',
    currency_filled: '100',
    settlement_state: 'PAID',
    base_settlement: '2.04',
    currency_settlement: '0',
    delivery_price: '51',
  };
  // Without `queryOrderParams`, the page keeps this order and treats it as a round of a bot.
  await openPageForTests(pages, 'DCFMRefundDetail', { order: bought });
  await screen.findByRole('heading', { name: '2.04 ETH' });
  expect(screen.getByText('ETH was bought at 50.')).toBeTruthy();
  // 2.04 ETH at 51, for 100 USDT.
  expect(screen.getByText('+4.04 USDT by the price at the end')).toBeTruthy();
  // Before it is collected, nothing has come back.
  await openPageForTests(pages, 'DualCoinFMDetails', { order: { ...bought, settlement_state: 'SETTLED' } });
  // This page doesn't show the order as a round, so the caption depends on the phase alone.
  await screen.findByText('You get');
});

test('trial money can be invested once, and its profit is collected', async () => {
  const user = await openPageForTests(pages, 'DCFMTrialFundPage');
  const activity = await firstValueFrom(DCMV2.currentActivity());
  const [firstProductButton] = await screen.findAllByRole('button', { name: /^Ends .*\+/ });
  if (!firstProductButton || !activity) throw new Error('Nothing is lent');
  await user.click(firstProductButton);
  await user.click(await screen.findByRole('button', { name: 'Invest 100 USDT' }));
  await screen.findByText('Your trial');
  // The price at the end decides in which coin it is paid.
  screen.getByText('Expected profit');
  const { activity_id, activity_name, invest_amount } = activity;
  // The product of any running order will do, because the refusal is about the activity and not
  // the product.
  const { product_id, base_profit } = await runningOrder();
  // The server lends this money only once, so it rejects a second investment in any product.
  const again = {
    activity_id,
    activity_name,
    invest_amount,
    product_id,
    base_profit,
    profit_cos_ratio: '1',
    escape_history: false,
    is_virtual_pro: true,
  };
  // `firstValueFrom` turns the error of the observable into a rejection, which can be awaited.
  await expect(firstValueFrom(DCMV2.investActivity(again))).rejects.toMatchObject({ code: -2011 });

  // A day later, the investment has ended. The orders are refreshed before the test looks for the
  // button to collect.
  await simulate('clock', { shift: day });
  await refreshDualStructureOrderOnList();
  await user.click(await screen.findByRole('button', { name: 'Collect' }));
  await screen.findByText(/^[\d.]+ USDT is yours$/);
  await user.click(screen.getByRole('button', { name: 'Got it' }));
  // After collecting, the page says that the trial is used up instead of offering products again.
  await screen.findByText(/^You have already used/);
});

test('ended investments can’t be selected for a post', async () => {
  // Mounts the list afresh for each count, and unmounts it so that the links of one count can't be
  // included in the next.
  const countChoices = async () => {
    const { unmount } = render(<ChooseDual onChoose={() => {}} />);
    // Counting while the list is loading would give 0, which the last check would wrongly accept.
    await waitFor(() => expect(screen.queryByRole('status', { name: 'Loading' })).toBeNull());
    const offered = screen.queryAllByRole('link', { name: /Ends / }).length;
    unmount();
    return offered;
  };
  await loadTexts('earn');
  // Shows that the count finds something at first. Without this, the 0 at the end could come from
  // an empty list or a changed label.
  expect(await countChoices()).toBeGreaterThan(0);
  await simulate('clock', { shift: 60 * day });
  // The app's own time has to move by the same 60 days as the simulated clock, since both start at
  // noon.
  syncServerTime(noon + 60 * day);
  await refreshDualStructureOrderOnList();
  expect(await countChoices()).toBe(0);
});
